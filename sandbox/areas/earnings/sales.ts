import { passes } from '../../core/fields'
import { profileOf, type Person } from '../../core/people'
import { memory } from '../../core/tables'
import { day, hour, minute } from '../../core/time'
import { neighbour } from '../chat/neighbours'

/** The one user with a signed company, shares and stock: 13800000003. */
export const isPartner = (user: Person | undefined) => user?.id === 3

/** The companies in which the partner holds shares. The third has no logo. */
export const companies = [
  ['小满农场', 'sheaf-of-rice'],
  ['阿岚茶室', 'teapot'],
  ['苍山药谷', ''],
  ['诺邓火腿坊', 'meat-on-bone'],
  ['保山咖啡庄园', 'hot-beverage'],
  ['喜洲花饼铺', 'rose'],
  ['洱海梅园', 'sake'],
  ['周城扎染', 'scarf'],
  ['剑川木作', 'wood'],
  ['鹤庆银坊', 'ring'],
  ['宾川果业', 'tangerine'],
  ['沙溪菌社', 'mushroom'],
].map(([name, logo], index) => ({ id: 901 + index, name: name!, logo: logo ? `pic/${logo}.png` : '' }))

/** Name, emoji, the members' price in cents, and the company's place in `companies`. */
const productRows: [string, string, number, number][] = [
  ['山野土蜂蜜 500g', 'honey-pot', 5990, 0],
  ['沙溪软米 5kg', 'cooked-rice', 4900, 0],
  ['散养土鸡蛋 30枚', 'egg', 4500, 0],
  ['雨前云雾绿茶 125g', 'tin-of-green-tea', 12800, 1],
  ['古树普洱熟茶饼 357g', 'tea-cake', 16800, 1],
  ['三七超细粉 90g', 'herb', 19800, 2],
  ['诺邓火腿切片 250g', 'bacon', 6800, 3],
  ['手冲咖啡豆 227g', 'hot-beverage', 6900, 4],
  ['玫瑰鲜花饼 8枚', 'moon-cake', 2990, 5],
  ['洱海青梅酒 330ml', 'sake', 5800, 6],
  ['手工扎染方巾', 'scarf', 8900, 7],
  ['木雕茶盘', 'tea-tray', 26800, 8],
  ['手打足银素圈', 'ring', 23900, 9],
  ['宾川沃柑 5斤', 'tangerine', 2990, 10],
]
export const products = productRows.map(([name, emoji, price, company], index) => ({
  id: 7001 + index,
  name,
  image: `pic/${emoji}.png`,
  price,
  company: companies[company]!,
}))
export type Product = (typeof products)[number]

export interface Sale {
  product: Product
  /** The buyer's number among the neighbours. */
  buyer: number
  count: number
  at: number
}

/** Three orders a day for fourteen months, the newest first. Company income and dividends are shares of these. */
const allSales = memory('partner sales', () => {
  const now = Date.now()
  return Array.from({ length: 1280 }, (_, index): Sale => {
    const at = now - index * 8 * hour - ((index * 37) % 170) * minute
    const product = products[(index * 5) % products.length]!
    return { product, buyer: 1 + ((index * 11) % 37), count: 1 + ((index * index) % 5), at }
  })
})
export const salesOf = (user: Person) => (isPartner(user) ? allSales() : [])

export const amountOf = ({ product, count }: Sale) => product.price * count

/** The sales that share a key, in the order of each key's first sale. */
export function groupSales(sales: Sale[], keyOf: (sale: Sale) => unknown) {
  const groups = new Map<unknown, Sale[]>()
  for (const sale of sales) groups.set(keyOf(sale), [...(groups.get(keyOf(sale)) ?? []), sale])
  return [...groups.values()]
}

/** An order is settled three days after its payment; undefined until then. */
export const settledAt = ({ at }: Sale) => (at + 3 * day <= Date.now() ? at + 3 * day : undefined)

/** An empty filter lets every id through. */
export const hasId = ({ id }: { id: number }, filter: string | undefined) => passes(filter, id)

export const buyerView = (buyer: number, origin: string) => profileOf(neighbour(buyer), origin)
export const levelOf = (buyer: number) => ['会员', '会员', '店主', '合伙人'][buyer % 4]!
