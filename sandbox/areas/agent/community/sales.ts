import { groupBy, sum } from '../../../core/rows'
import { memory, table } from '../../../core/tables'
import { day } from '../../../core/time'
import { catalogued, type Goods } from '../../mall/goods'
import { chance, communityOf, directMembersOf, largeCommunity, members, type Member } from './members'

/** A member's purchase of partner goods. Every figure of a community is a sum over these. */
export interface Sale {
  id: number
  buyer: number
  goods: Goods
  count: number
  /** In cents. */
  amount: number
  at: number
}

const sales = table<Sale>('community sales', () => {
  const [partnerGoods, mallGoods] = [catalogued('daili'), catalogued('mall')]
  const rows: Sale[] = []
  function buy(buyer: Member, goods: Goods, age: number) {
    const count = 1 + Math.floor(chance(rows.length + 0.5) ** 2 * 6)
    const at = Date.now() - Math.round(age)
    rows.push({ id: rows.length + 1, buyer: buyer.id, goods, count, amount: goods.skus[0]!.fullPrice * count, at })
  }
  for (const member of members.all) {
    const membership = Date.now() - member.joinedAt
    if (member.leader === largeCommunity.leader) {
      // The first has a chart for each of thirty goods, the others for one.
      const bought = member.id === largeCommunity.firstId ? mallGoods.slice(0, 30) : mallGoods.slice(0, 1)
      for (const goods of bought) buy(member, goods, chance(rows.length) * Math.min(membership, 90 * day))
      continue
    }
    // Every third member has bought nothing for three weeks.
    const silence = member.id % 3 === 2 ? 21 * day : 0
    const purchases = Math.round(((membership - silence) / day) * (0.03 + member.level * 0.04))
    for (let turn = 0; turn < purchases; turn++) {
      const goods = partnerGoods[Math.floor(chance(rows.length + 0.25) * partnerGoods.length)]!
      const span = turn ? membership - silence : Math.min(membership - silence, 14 * day)
      buy(member, goods, silence + chance(rows.length) * span)
    }
  }
  return rows
})

const byBuyer = memory('community sales by buyer', () => groupBy(sales.all, ({ buyer }) => buyer))
const salesOf = ({ id }: { id: number }) => byBuyer().get(id) ?? []

/** The user's own purchases and those of everybody below. */
export const totalSales = (id: number) => [{ id }, ...communityOf(id)].flatMap(salesOf)
/** The purchases of those whom the user has brought in. */
export const directSales = (id: number) => directMembersOf(id).flatMap(salesOf)

export const isActive = (member: Member) => salesOf(member).some(({ at }) => at > Date.now() - 15 * day)

export const totalOf = (rows: Sale[], field: 'count' | 'amount') => sum(rows, sale => sale[field])
export const byGoods = (rows: Sale[]) =>
  [...groupBy(rows, ({ goods }) => goods)].toSorted(([one], [other]) => one.id - other.id)
