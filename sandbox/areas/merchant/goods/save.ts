import { refuse } from '../../../core/refuse'
import { memory } from '../../../core/tables'
import { cdnPath } from '../../../services/cdn'
import { cart } from '../../mall/cart'
import { goods, type Goods, type Sku } from '../../mall/goods'
import { listing, type Listing } from '../../mall/listing'
import { categories, type Shop } from '../../mall/shops'
import { checkNotGivenAway, ownTemplate } from './own'
import { specValue } from './specs'

/** What either goods editor has sent. Fields of the listing that are left out stay as they were. */
export interface GoodsDraft extends Partial<Listing>, Pick<Goods, 'title' | 'category' | 'pictures'> {
  /** 1: for review; 5: a draft. */
  status: 1 | 5
  template: number
  /** The specs' names; none for goods with one price. */
  specs: string[]
  /** `values` holds one text for each spec. Without a picture a SKU shows the main one. */
  skus: (Pick<Sku, 'price' | 'fullPrice' | 'stock'> & { values: string[]; picture?: string })[]
}

/** Above the ids of the seeded SKUs and of the services. */
const lastSku = memory('last SKU id', () => ({ id: 100_000 }))

function check(shop: Shop, { title, category, pictures, template, specs, skus }: GoodsDraft) {
  if (!title.trim()) refuse('请输入商品名称')
  if (!categories.get(category)) refuse('请选择商品分类')
  if (!pictures.length) refuse('请上传商品图片')
  if (!template) refuse('请选择运费模板')
  ownTemplate(shop.id, template)
  if (!skus.length || skus.some(({ values }) => values.length !== specs.length)) refuse('请设置商品规格')
  if (skus.some(sku => sku.price > sku.fullPrice)) refuse('会员价不能高于售价')
  if (new Set(skus.map(({ values }) => JSON.stringify(values))).size < skus.length) refuse('商品规格重复')
}

/** Creates a goods, or changes `existing`. A combination that stays keeps its id, and so its lines in carts. */
export function saveGoods(shop: Shop, draft: GoodsDraft, existing?: Goods) {
  check(shop, draft)
  if (existing) checkNotGivenAway(existing)
  const pictures = draft.pictures.map(cdnPath)
  const specs = draft.specs.map((name, at) => {
    const before = existing?.specs.find(spec => spec.name === name)?.values
    const values = [...new Set(draft.skus.map(sku => sku.values[at]!))].map(text => ({
      id: (before?.find(value => value.text === text) ?? specValue(shop.id, name, text)).id,
      text,
    }))
    return { name, values }
  })
  const skus = draft.skus.map((sku): Sku => {
    const values = sku.values.map((text, at) => specs[at]!.values.find(value => value.text === text)!.id)
    const same = existing?.skus.find(old => String(old.values.toSorted()) === String(values.toSorted()))
    return { ...sku, id: same?.id ?? ++lastSku().id, values, points: 0, picture: cdnPath(sku.picture || pictures[0]!) }
  })
  const saved = { ...draft, pictures, specs, skus, reviewRemark: '' }
  if (!existing) return goods.add({ ...listing(), source: 'mall', shop: shop.id, sold: 0, ...saved })

  for (const row of cart.filter(row => row.goods === existing.id && !skus.some(({ id }) => id === row.sku)))
    cart.remove(row)
  return Object.assign(existing, saved)
}
