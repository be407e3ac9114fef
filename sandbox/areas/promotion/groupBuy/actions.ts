/*
 * Serves group buying, from the list of offers to a user's past results. Starting a group opens an
 * empty one, and each member then joins through `goods_pin/pinJoin`. A join paid from the balance,
 * or a free one, takes its place at once; one paid by WeChat Pay or Alipay waits in `unpaidJoins`
 * until the `whenPaid` hook runs. Groups are read through the settlement module, which first
 * dissolves those that are overdue, so an open group here still has time left.
 */
import { Envelope, pageOf, type Handlers } from '../../../core/handlers'
import { changeBalance, openBill, whenPaid, yuan } from '../../../core/money'
import { checkPayPassword, people } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { dateTime, day, unixTime } from '../../../core/time'
import { addressRecord, deliverTo } from '../../order/addresses'
import { participant } from '../crowd'
import { buyingGroups, groupOffers, isMemberOf, missingIn, offerOf, type BuyingGroup, type Member } from './groups'
import { outcomesOf } from './outcomes'
import { addMember, currentGroup, currentGroups, payBack } from './settlement'
import { groupView, offerView, titleOf } from './views'

/**
 * A missing or non-numeric id matches no group and ends in the same refusal as an unknown one.
 */
export const requireGroup = (id: string | undefined) => currentGroup(id) ?? refuse('该拼团不存在')
const openGroups = () => currentGroups().filter(({ isSettled }) => !isSettled)
const endOf = ({ endsAt }: BuyingGroup) => unixTime(endsAt)

/** Joins that wait for WeChat Pay or Alipay. They hold no place in the group. */
const unpaidJoins = table<{ id: number; group: number; member: Omit<Member, 'joinedAt'> }>('unpaid group joins')

// Between bill and payment the group may have ended, or the user may have joined by another
// payment. The price then goes to his balance instead of buying a place.
whenPaid.groupJoin = ref => {
  const { group: id, member } = unpaidJoins.get(ref)!
  const group = currentGroup(id)!
  if (group.isSettled || isMemberOf(group, member.user)) payBack(group, member.user)
  else addMember(group, member)
}

/**
 * Two kinds share status 2, and `is_initiator` in the record tells them apart.
 */
const statusOf = { goods: 1, redPacket: 2, organiserAward: 2, failed: 3 }

export const groupBuyActions = {
  'goods_pin/pinShow': ({ pin_init_id }, { visitor }) => {
    const group = requireGroup(pin_init_id)
    const { price, size, award } = offerOf(group)
    return {
      pin_price: yuan(price),
      need_person: size,
      redbag_award: yuan(award),
      exprie_ts: endOf(group),
      is_join: isMemberOf(group, visitor?.id),
    }
  },
  'goods_pin/home': () => ({
    pin_title: '拼中得好物，拼不中全额退款再领红包',
    award_list: currentGroups()
      .filter(({ winner }) => winner)
      .flatMap(group => [
        `恭喜 ${people.get(group.winner)!.nickname} 拼中 ${titleOf(group)}`,
        `恭喜 ${people.get(group.organiser)!.nickname} 获得团长奖励${yuan(offerOf(group).organiserAward)}元`,
      ]),
  }),
  'goods_pin/pinIndex': ({ page }, { visitor, origin }) =>
    pageOf(
      openGroups().map(group => ({
        ...groupView(group, origin),
        id: group.id,
        is_join: isMemberOf(group, visitor?.id),
      })),
      page,
    ),
  'goods_pin/goodsIndex': ({ page }, { origin }) =>
    pageOf(
      groupOffers.all.map(offer => ({ ...offerView(offer, origin), id: offer.id })),
      page,
    ),
  'goods_pin/myIndex': ({ page }, { user, origin }) => {
    // The flags are worked out before filtering because the filter reads them. An organiser who
    // hasn't joined still sees his group through `is_initiator`.
    const rows = openGroups().map(group => ({
      ...groupView(group, origin),
      pin_init_id: group.id,
      is_join: isMemberOf(group, user.id),
      is_initiator: group.organiser === user.id,
    }))
    return pageOf(
      rows.filter(row => row.is_join || row.is_initiator),
      page,
    )
  },
  'goods_pin/recordIndex': ({ page }, { user, origin }) =>
    pageOf(
      outcomesOf(user.id).map(({ group, at, kind, amount }) => ({
        ...groupView(group, origin),
        pin_id: group.offer,
        // The app labels an organiser's cash as the organiser's award, which a member's red packet isn't.
        is_initiator: group.organiser === user.id && kind !== 'redPacket',
        status: statusOf[kind],
        status_at: dateTime(at),
        result_text: yuan(amount),
      })),
      page,
    ),
  'goods_pin/joinIndex': ({ pin_init_id, page }, { origin }) => {
    const group = requireGroup(pin_init_id)
    const rows = group.members.map(({ user, joinedAt }) => ({
      user: participant(user, origin),
      created_at: dateTime(joinedAt),
    }))
    // The shortfall and the end belong to the whole group, so they travel beside the page of
    // members and not in its rows.
    return new Envelope(pageOf(rows, page), { ext: { diff_person: missingIn(group), exprie_ts: endOf(group) } })
  },
  'goods_pin/pinStart': ({ pin_id }, { user }) => {
    const offer = groupOffers.get(pin_id) ?? refuse('该拼团商品已下架')
    // A user has one open group per offer: starting again returns the running one with `is_init`
    // true.
    const running = openGroups().find(group => group.offer === offer.id && group.organiser === user.id)
    // The organiser isn't made a member here. He has to join and pay like the others, within a
    // day.
    const { id } =
      running ?? buyingGroups.add({ offer: offer.id, organiser: user.id, members: [], endsAt: Date.now() + day })
    return { pin_init_id: id, is_init: !!running }
  },
  'goods_pin/pinJoin': ({ pay_type, pin_init_id, address_id, message, pay_password }, { user }) => {
    const group = requireGroup(pin_init_id)
    if (group.isSettled) refuse('拼团已结束')
    if (isMemberOf(group, user.id)) refuse('您已参加过该拼团')
    // An empty `address_id` and an address that isn't found both end in the refusal. The three
    // fields stay with the member and go into the order if he wins.
    const { name, phone, address } = addressRecord(
      (address_id && deliverTo(user, address_id)) || refuse('请先选择收货地址'),
    )
    const { price } = offerOf(group)
    // An offer at price 0 takes `zero` and nothing else, and a priced one doesn't take `zero`.
    if (!(price ? ['balance', 'wechat', 'alipay'] : ['zero']).includes(pay_type)) refuse('不支持该支付方式')
    const paidBy = pay_type === 'wechat' ? 'wxpay' : pay_type
    const member = { user: user.id, to: { name, phone, address }, message, paidBy }
    // Returns before `addMember`. The waiting join's id is the bill's reference, by which the
    // `whenPaid` hook finds it again.
    if (pay_type === 'wechat' || pay_type === 'alipay')
      return openBill(user, price, 'groupJoin', unpaidJoins.add({ group: group.id, member }).id, paidBy)
    if (price) {
      // The price must be taken before `addMember`: the last member's join settles the group at
      // once and may pay this same user back.
      checkPayPassword(user, pay_password)
      changeBalance(user, 'balance', -price, `参与拼团：${titleOf(group)}`)
    }
    addMember(group, member)
    return null
  },
} satisfies Partial<Handlers>
