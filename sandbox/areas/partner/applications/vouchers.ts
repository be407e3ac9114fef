/*
 * Keeps the training vouchers of partner applications from issue to redemption. Payment issues one
 * per training, a scannable code carries its key, and `redeem` marks it used. A voucher counts
 * only while its application is approved, which is looked up at each use and not stored with the
 * voucher.
 */
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { scannableCodes } from '../../../services/phone/cards'
import { trainings } from './items'
import { applications, isApproved } from './table'

export interface StoredVoucher {
  /** The key that its code carries. */
  id: string
  application: number
  name: string
  price: number
  isUsed: boolean
}

const staff = [3]

const vouchersFor = (application: number, idOf: (key: string) => string): StoredVoucher[] =>
  trainings.map(({ key, name, price }) => ({ id: idOf(key), application, name, price, isUsed: false }))

/**
 * Application 8 starts with its first two vouchers used, application 9 with none.
 */
export const vouchers = table<StoredVoucher>('training vouchers', () => [
  ...vouchersFor(8, key => `${key}-8`).map((voucher, index) => ({ ...voucher, isUsed: index < 2 })),
  ...vouchersFor(9, key => key),
])

export const issueVouchers = (application: number) =>
  vouchersFor(application, () => crypto.randomUUID().slice(0, 8)).forEach(voucher => vouchers.add(voucher))

/**
 * The inner address is encoded as a whole, so its `?uk=` stays inside the one `qrcode` parameter:
 * key `ab` gives `three_training%3Fuk%3Dab`.
 */
export const voucherCode = ({ id }: StoredVoucher, origin: string) =>
  `${origin}/web/outside?qrcode=${encodeURIComponent(`three_training?uk=${id}`)}`

const isValid = ({ application }: StoredVoucher) => isApproved(applications.get(application)!)

/**
 * Refuses in a fixed order: unknown key, user not on the staff, application not approved, voucher
 * used. The voucher changes only after all four, so a refused scan can be repeated.
 */
export function redeem(key: string, user: number) {
  const voucher = vouchers.get(key) ?? refuse('票券不存在')
  if (!staff.includes(user)) refuse('您没有核销权限')
  if (!isValid(voucher)) refuse('申请尚未通过审核')
  if (voucher.isUsed) refuse('该票券已核销')
  voucher.isUsed = true
}

// Offers the last three vouchers that `redeem` would still accept from the staff.
scannableCodes.set('training vouchers', () =>
  vouchers
    .filter(voucher => isValid(voucher) && !voucher.isUsed)
    .slice(-3)
    .map(voucher => ({
      label: `Voucher ${voucher.name} of application ${voucher.application}`,
      text: origin => voucherCode(voucher, origin),
    })),
)
