/*
 * Sells memberships and handles their refunds. Buying only opens a bill; the membership row is
 * added by the payment hook once that bill is paid. A refund is a list of times on the row:
 * applying adds the first one through advanceRefund, and cancelling empties the list.
 */
import type { RefundState } from '@/areas/promotion/membership/api'
import type { Handlers } from '../../../core/handlers'
import { openBill, whenPaid } from '../../../core/money'
import { people, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { unixTime } from '../../../core/time'
import {
  advanceRefund,
  isInvitationCode,
  isMember,
  isRefunded,
  membershipOf,
  membershipPrice,
  memberships,
  refundSteps,
  type Membership,
} from './members'

whenPaid.membership = (_, bill) => {
  const user = people.get(bill.user)!
  // Checked again at payment, because a user can open two bills before paying either.
  if (isMember(user)) refuse('会员重复支付')
  // Keeps what was paid, which is the sum a completed refund returns.
  memberships.add({ user: user.id, cents: bill.amount, refundTimes: [] })
}

/**
 * Unlike membershipOf, this also finds refunded memberships, so their progress can still be
 * viewed.
 */
const ownMembership = (user: Person, id: string) =>
  memberships.find(row => row.user === user.id && String(row.id) === id) ?? refuse('会员订单不存在')

/**
 * A step not yet reached has no time, which gives an empty text and is_ok false.
 */
const refundState = ({ refundTimes }: Membership): RefundState => ({
  vip_refund_info: refundSteps.map((titel, step) => {
    const at = refundTimes[step]
    return { titel, time: at ? unixTime(at) : '', is_ok: !!at }
  }),
})

export const purchaseActions = {
  'Vip/payVip': ({ payment_type, invitation_code, realname }, { user }) => {
    if (isMember(user)) refuse('您已经是会员了')
    if (!realname) refuse('请填写真实姓名')
    if (invitation_code && !isInvitationCode(invitation_code)) refuse('邀请码不存在')
    return openBill(user, membershipPrice, 'membership', user.id, payment_type === 'wechat' ? 'wxpay' : 'alipay')
  },
  'Vip/checkVipRefund': (_, { user }) => {
    const membership = membershipOf(user)
    return membership ? { vip_order_id: membership.id, vip_refund_info: refundState(membership) } : null
  },
  'Vip/applyVipRefund': ({ vip_order_id }, { user }) => {
    const membership = ownMembership(user, vip_order_id)
    if (membership.refundTimes.length) refuse('请勿重复申请')
    advanceRefund(membership)
    return null
  },
  'Vip/getVipRefundInfo': ({ vip_order_id }, { user }) => refundState(ownMembership(user, vip_order_id)),
  'Vip/cancelVipRefund': ({ vip_order_id }, { user }) => {
    const membership = ownMembership(user, vip_order_id)
    // After the last step the money is already back on the balance.
    if (isRefunded(membership)) refuse('退款已完成，无法取消')
    if (!membership.refundTimes.length) refuse('没有进行中的退款')
    membership.refundTimes = []
    return null
  },
} satisfies Partial<Handlers>
