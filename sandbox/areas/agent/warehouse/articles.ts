import { goodsNamed, skuName, type Goods, type Sku } from '../../mall/goods'

/** A SKU as a warehouse keeps it: a copy, which outlasts edits and the end of its sale. */
export interface Article {
  goods: number
  sku: number
  title: string
  skuName: string
  picture: string
  /** In cents. */
  price: number
}

export const articleOf = ({ goods, sku }: { goods: Goods; sku: Sku }): Article => ({
  goods: goods.id,
  sku: sku.id,
  title: goods.title,
  skuName: skuName({ goods, sku }),
  picture: sku.picture,
  price: sku.price,
})

/** The first SKU of the first goods with this word in its title. */
export function articleNamed(word: string) {
  const goods = goodsNamed(word)
  return articleOf({ goods, sku: goods.skus[0]! })
}

/** No longer sold or shipped, although warehouses still list some. */
export const discontinued: Article = {
  goods: 2191,
  sku: 219_101,
  title: '高山苦荞茶 纪念礼盒',
  skuName: '六罐装',
  picture: 'pic/wrapped-gift.png',
  price: 16800,
}

export const fullTitle = ({ title, skuName }: Article) => (skuName ? `${title}（${skuName}）` : title)
