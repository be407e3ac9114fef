import { table } from '../../core/tables'
import { refuse } from '../../core/refuse'
import { catalogue, type Entry } from './catalogue'
import { categories, shops } from './shops'

/** One purchasable variant. Amounts are in cents. */
export interface Sku {
  id: number
  /** The id of one value from each spec group, in group order. */
  values: number[]
  /** The member price. */
  price: number
  fullPrice: number
  points: number
  stock: number
  picture: string
}
export interface Goods {
  id: number
  /** The sales channel: the mall, the points shop or the partners' zone. */
  source: keyof typeof catalogue
  shop: number
  category: number
  title: string
  about: string
  /** The main picture comes first. */
  pictures: string[]
  specs: { name: string; values: { id: number; text: string }[] }[]
  /** Goods without specs have exactly one SKU. */
  skus: Sku[]
  sold: number
  /** In cents; 0 is free shipping. */
  freight: number
  /** Provinces that it isn't shipped to. */
  notTo: string[]
}

const perishable = ['水果', '肉禽蛋']

export const goods = table<Goods>('goods', () => {
  let [id, valueId, skuId] = [0, 1000, 0]

  function stock([title, emoji, category, price, fullPrice, sold, about, extra = {}]: Entry) {
    const ids = extra.valueIds?.values()
    const pictures = emoji.split(' ').map(name => `pic/${name}.png`)
    const specs = Object.entries(extra.specs ?? {}).map(([name, values]) => ({
      name,
      values: Object.entries(values).map(([text, more]) => ({ id: ids?.next().value ?? ++valueId, text, more })),
    }))
    const combinations = specs.reduce<(typeof specs)[0]['values'][]>(
      (all, { values }) => all.flatMap(chosen => values.map(value => [...chosen, value])),
      [[]],
    )
    const skus = combinations
      .map(chosen => ({ chosen, name: chosen.map(({ text }) => text).join('/') }))
      .filter(({ name }) => name !== extra.missing)
      .map(({ chosen, name }): Sku => {
        const more = chosen.reduce((sum, value) => sum + value.more, 0)
        return {
          id: ++skuId,
          values: chosen.map(value => value.id),
          price: Math.round((price + more) * 100),
          fullPrice: Math.round((fullPrice + more) * 100),
          points: extra.points ?? 0,
          stock: name === extra.soldOut ? 0 : 12 + ((skuId * 37) % 180),
          picture: `${pictures[0]}${chosen[0] ? `?h=${(chosen[0].id * 67) % 360}` : ''}`,
        }
      })
    return {
      title,
      about,
      pictures,
      skus,
      sold,
      specs: specs.map(({ name, values }) => ({ name, values: values.map(({ id, text }) => ({ id, text })) })),
      category: categories.find(({ name }) => name === category)!.id,
      freight: price < 20 ? 600 : 0,
      notTo: perishable.includes(category) ? ['西藏自治区', '新疆维吾尔自治区'] : [],
    }
  }

  return Object.entries(catalogue).flatMap(([source, byShop]) =>
    Object.entries(byShop).flatMap(([owner, entries]) =>
      entries.map(entry => ({
        id: ++id,
        source: source as Goods['source'],
        shop: shops.find(({ name }) => name === owner)!.id,
        ...stock(entry),
      })),
    ),
  )
})

/** For seeds: ids shift whenever the catalogue grows. */
export const goodsNamed = (word: string) => goods.find(({ title }) => title.includes(word))!

/** The SKU with this id, or the first one when no id is given. */
export const skuOf = ({ skus }: Goods, id: string | number | undefined) =>
  Number(id) ? (skus.find(sku => sku.id === Number(id)) ?? refuse('商品规格不存在')) : skus[0]!
/** The chosen values as text: "雾灰 39码". */
export const skuName = (line: { goods: Goods; sku: Sku }) =>
  line.goods.specs.map(({ values }, i) => values.find(({ id }) => id === line.sku.values[i])?.text).join(' ')
/** The cheapest SKU, whose price lists show. */
export const cheapest = ({ skus }: Goods) => skus.reduce((least, sku) => (sku.price < least.price ? sku : least))

interface Line {
  sku: Sku
  count: number
}
/** Deducts the stock for all lines, or for none. */
export function takeStock(lines: Line[]) {
  if (!lines.every(({ count }) => Number.isInteger(count) && count > 0)) refuse('购买数量需为正整数')
  for (const { sku, count } of lines) sku.stock -= count
  if (lines.every(({ sku }) => sku.stock >= 0)) return
  returnStock(lines)
  refuse('库存不足')
}
export function returnStock(lines: Line[]) {
  for (const { sku, count } of lines) sku.stock += count
}
