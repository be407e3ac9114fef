import { changeBalance } from '../../../core/money'
import { people, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { day } from '../../../core/time'

export const membershipPrice = 19900
export const refundSteps = ['提交申请', '平台审核', '退款到账']

export interface Membership {
  id: number
  user: number
  cents: number
  /** When each of `refundSteps` was reached. */
  refundTimes: number[]
}

/** Everybody but newcomers and user 6 starts as a member. User 5 is halfway through a refund. */
export const memberships = table<Membership>('memberships', () =>
  people
    .filter(({ id, newcomer }) => id !== 6 && !newcomer)
    .map(({ id }) => ({
      id: 60000 + id,
      user: id,
      cents: membershipPrice,
      refundTimes: id === 5 ? [Date.now() - 2.2 * day, Date.now() - day] : [],
    })),
)

export const isRefunded = ({ refundTimes }: Membership) => refundTimes.length === refundSteps.length
export const membershipOf = (user: Person) => memberships.find(row => row.user === user.id && !isRefunded(row))
/** Members pay less. */
export const isMember = (user: Person) => !!membershipOf(user)

const firstInvitationCode = 880000
export const invitationCodeOf = ({ id }: Person) => String(firstInvitationCode + id)
export function isInvitationCode(code: string) {
  const inviter = people.get(Number(code) - firstInvitationCode)
  return !!inviter && isMember(inviter)
}

/** The last step pays the price back, to the balance like every refund here, and ends the membership. */
export function advanceRefund(membership: Membership) {
  if (isRefunded(membership)) refuse('该会员订单已退款')
  membership.refundTimes.push(Date.now())
  if (isRefunded(membership))
    changeBalance(people.get(membership.user)!, 'balance', membership.cents, '会员退款', { isReturned: true })
}
