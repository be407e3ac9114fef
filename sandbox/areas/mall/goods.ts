import { sum } from '../../core/rows'
import { table } from '../../core/tables'
import { refuse } from '../../core/refuse'
import { day } from '../../core/time'
import { catalogue, type Entry } from './catalogue'
import { seededTemplateId } from './freight'
import { isOnSale, listing, type Listing } from './listing'
import { categories, departmentOf, shops } from './shops'
import { teaRoomGoods } from './teaRoom'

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
export interface Goods extends Listing {
  id: number
  /** The sales channel: the mall, the points shop or the partners' zone. */
  source: keyof typeof catalogue
  shop: number
  category: number
  title: string
  /** What other seeds find it by: they may run after its merchant has renamed it. */
  seededTitle?: string
  /** The main picture comes first. */
  pictures: string[]
  specs: { name: string; values: { id: number; text: string }[] }[]
  /** Goods without specs have exactly one SKU. */
  skus: Sku[]
  sold: number
}

const perishable = ['水果', '肉禽蛋']
/** Goods from this id on aren't in the catalogue: they were added in a shop's back office. */
const firstAddedId = 501

const parametersByDepartment: Record<string, Record<string, string>> = {
  食品生鲜: { 产地: '云南大理', 保质期: '见包装', 储存方式: '阴凉干燥处，开封后冷藏', 包装方式: '防震纸箱' },
  茶饮酒水: { 产地: '云南', 保质期: '18个月', 储存方式: '密封、避光、防潮', 生产许可证: 'SC11453290100000' },
  服饰鞋包: { 适用季节: '四季', 洗涤说明: '30℃以下手洗', 吊牌: '齐全', 执行标准: 'GB 18401-2010 B类' },
}
const otherParameters = { 品牌: '自有品牌', 产地: '中国大陆', 质保: '一年', 包装清单: '商品×1、说明书×1' }

/** HTML as merchants write it: text with raw line breaks, and pictures. */
const describe = (title: string, about: string, pictures: string[]) => `
<p><strong>${title}</strong></p>
<p>${about.replace('，', '，\n')}</p>
${pictures.map(path => `<p><img src="/files/${path}" width="640" height="640"></p>`).join('')}
<h3>购买须知</h3>
<ul><li>下单后 48 小时内发出，节假日顺延。</li><li>收到后请当面验货，有问题请联系客服。</li><li>图片为实物拍摄，因光线不同可能略有色差。</li></ul>`

export const goods = table<Goods>('goods', () => {
  let [id, count, valueId, skuId] = [0, 0, 1000, 0]

  function stock(owner: string, [title, emoji, category, price, fullPrice, sold, about, extra = {}]: Entry) {
    const shop = shops.find(({ name }) => name === owner)!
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
        const more = sum(chosen, value => value.more)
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
    const categoryId = categories.find(({ name }) => name === category)!.id
    const parameters = parametersByDepartment[departmentOf(categoryId).name] ?? otherParameters
    const isPerishable = perishable.includes(category)
    const createdAt = Date.now() - (200 - ++count) * day
    return {
      shop: shop.id,
      title,
      seededTitle: title,
      pictures,
      skus,
      sold,
      specs: specs.map(({ name, values }) => ({ name, values: values.map(({ id, text }) => ({ id, text })) })),
      category: categoryId,
      ...listing({
        createdAt,
        listedAt: createdAt + ((count * 7) % 20) * day,
        description: describe(title, about, pictures),
        parameters: Object.entries({ 生产企业名称: shop.name, ...parameters }).map(([name, val]) => ({ name, val })),
        protections: isPerishable ? [2, 3] : [1, 2, 3],
        template: seededTemplateId(shop.id, { isSmall: price < 20, isPerishable }),
      }),
    }
  }

  return [
    ...Object.entries(catalogue).flatMap(([source, byShop]) =>
      Object.entries(byShop).flatMap(([owner, entries]) =>
        entries.map(entry => ({ id: ++id, source: source as Goods['source'], ...stock(owner, entry) })),
      ),
    ),
    ...teaRoomGoods.map(([entry, more], index) => ({
      id: firstAddedId + index,
      source: 'mall' as const,
      ...stock('阿岚茶室', entry),
      ...more,
    })),
  ]
})

/** What buyers can find in a sales channel. */
export const goodsOnSale = (source: Goods['source'] = 'mall') =>
  goods.filter(one => one.source === source && isOnSale(one))

/** For seeds that pick by position: these goods stay the same, whatever merchants add or take off the shelf. */
export const catalogued = (source: string) => goods.filter(one => one.source === source && one.id < firstAddedId)

/** For seeds: ids shift whenever the catalogue grows. */
export const goodsNamed = (word: string) => goods.find(({ seededTitle }) => seededTitle?.includes(word))!

/** The SKU with this id, or the first one when no id is given. */
export const skuOf = ({ skus }: Goods, id: string | number | undefined) =>
  Number(id) ? (skus.find(sku => sku.id === Number(id)) ?? refuse('商品规格不存在')) : skus[0]!
export const valueTexts = ({ specs }: Goods, sku: Sku) =>
  specs.map(({ values }, i) => values.find(({ id }) => id === sku.values[i])?.text ?? '')
/** The chosen values as text: "雾灰 39码". */
export const skuName = (line: { goods: Goods; sku: Sku }) => valueTexts(line.goods, line.sku).join(' ')
/** The cheapest SKU, whose price lists show. */
export const cheapest = ({ skus }: Goods) => skus.reduce((least, sku) => (sku.price < least.price ? sku : least))
export const totalStock = ({ skus }: Goods) => sum(skus, ({ stock }) => stock)
