import type { Handlers } from '../../core/handlers'
import { table } from '../../core/tables'
import type { Person } from '../../core/people'
import { refuse } from '../../core/refuse'

/** A voucher that is redeemed by scanning. `staff` lists the users allowed to redeem it. */
interface Voucher {
  id: string | number
  staff: number[]
  used: boolean
}
const tickets = table<Voucher>('tickets', () => [1, 2, 3, 4].map(id => ({ id, staff: [3, 4], used: id === 4 })))
const trainings = table<Voucher>('training vouchers', () =>
  ['salon', 'camp', 'summit'].map(id => ({ id, staff: [3], used: false })),
)

function use(voucher: Voucher | undefined, user: Person) {
  if (!voucher) return refuse('票券不存在')
  if (!voucher.staff.includes(user.id)) refuse('您没有核销权限')
  if (voucher.used) refuse('该票券已核销')
  voucher.used = true
  return null
}

export const verification = {
  'ticket/use': ({ id }, { user }) => use(tickets.get(id), user),
  'partner_apply/qrcodeVerify': ({ uk }, { user }) => use(trainings.get(uk), user),
} satisfies Partial<Handlers>
