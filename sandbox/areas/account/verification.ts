import type { Handlers } from '../../core/handlers'
import { table } from '../../core/tables'
import { refuse } from '../../core/refuse'

/** Vouchers that are redeemed by scanning. `staff` lists the users allowed to redeem one. */
const trainings = table('training vouchers', () =>
  ['salon', 'camp', 'summit'].map(id => ({ id, staff: [3], used: false })),
)

export const verification = {
  'partner_apply/qrcodeVerify': ({ uk }, { user }) => {
    const voucher = trainings.get(uk) ?? refuse('票券不存在')
    if (!voucher.staff.includes(user.id)) refuse('您没有核销权限')
    if (voucher.used) refuse('该票券已核销')
    voucher.used = true
    return null
  },
} satisfies Partial<Handlers>
