/*
 * Takes a group from its last join, or from the end of its time, to the payments that follow.
 * `addMember` completes a full group, with an order for the winner and money for the others, while
 * `dissolve` gives everybody the price back. Both mark the group as settled before they pay.
 * Overdue groups are dissolved when groups are read, so a mere read can change balances.
 */
import { changeBalance } from '../../../core/money'
import { people } from '../../../core/people'
import { cheapest, goods } from '../../mall/goods'
import { takeStock } from '../../mall/stock'
import { orderLine } from '../../order/lines'
import { orders } from '../../order/orders'
import { buyingGroups, missingIn, offerOf, type BuyingGroup, type Member } from './groups'

/* What the rule page promises: one member gets the goods, the others their money and a red packet. */

const credit = (user: number, amount: number, why: string, isReturned = false) =>
  amount && changeBalance(people.get(user)!, 'balance', amount, why, { isReturned })

/**
 * On a free offer the price is 0, and `credit` books nothing.
 */
export const payBack = (group: BuyingGroup, user: number) => credit(user, offerOf(group).price, '拼团退款', true)

function orderGoods(group: BuyingGroup, { user, to, message = '', paidBy = 'wxpay' }: Member) {
  const { goods: id, price } = offerOf(group)
  const won = goods.get(id)!
  const lines = [orderLine(won, cheapest(won), 1, price)]
  // With no stock left the order is still placed, and only the taking of stock is passed over.
  if (lines[0]!.sku.stock > 0) takeStock(lines)
  // Stands in for a member without an address, such as one added from the panel.
  const { nickname: name, mobile: phone } = people.get(user)!
  // A group has one winner and so one order, which lets its number follow from the group's: group
  // 5 gets 60005.
  orders.add({
    main: 60000 + group.id,
    user,
    shop: won.shop,
    source: 'mall',
    status: 1,
    refund: 0,
    lines,
    cash: price,
    freight: 0,
    discount: 0,
    points: 0,
    to: to ?? { name, phone, address: '云南省大理白族自治州大理市下关街道洱河南路6号' },
    message,
    paidBy,
    madeAt: Date.now(),
    paidAt: Date.now(),
  })
}

function complete(group: BuyingGroup, winner: number) {
  // The end moves to a second ago, so the records show when the group filled up and not its
  // planned end. `isSettled` keeps `currentGroups` from dissolving the group and paying again.
  Object.assign(group, { isSettled: true, winner, endsAt: Date.now() - 1000 })
  const { award, organiserAward } = offerOf(group)
  for (const member of group.members) {
    if (member.user === winner) {
      orderGoods(group, member)
      continue
    }
    // In offer 1 each loser gets 9900 cents back and a red packet of 300, and the organiser gets
    // 500 whether he joined or not.
    payBack(group, member.user)
    credit(member.user, award, '拼团红包')
  }
  credit(group.organiser, organiserAward, '团长奖励')
}

/** The last member completes the group. The winner is drawn unless one is named. */
export function addMember(group: BuyingGroup, member: Omit<Member, 'joinedAt'>, winner?: number) {
  const { members } = group
  members.push({ ...member, joinedAt: Date.now() })
  // Completion needs the shortfall to be exactly 0. One member too many makes it -1, which counts
  // as true and completes nothing, so callers must not add to a full group.
  if (!missingIn(group)) complete(group, winner ?? members[Math.floor(Math.random() * members.length)]!.user)
}

export function dissolve(group: BuyingGroup) {
  // An overdue group keeps its real end, and one dissolved early from the panel ends a second ago.
  Object.assign(group, { isSettled: true, endsAt: Math.min(group.endsAt, Date.now() - 1000) })
  for (const { user } of group.members) payBack(group, user)
}

/** All groups, the last started first. Dissolves those whose time has run out. */
export function currentGroups() {
  for (const group of buyingGroups.all) if (!group.isSettled && group.endsAt < Date.now()) dissolve(group)
  return buyingGroups.all.toReversed()
}
/**
 * Ids arrive as text or numbers: '3' finds group 3, and undefined becomes NaN, which equals no id.
 */
export const currentGroup = (id: string | number | undefined) => currentGroups().find(group => group.id === Number(id))
