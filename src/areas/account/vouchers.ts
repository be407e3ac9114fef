// @unocss-include: this file contains icon class names
import { request } from '@/config/request'

/** The vouchers that staff redeem by scanning, keyed by the QR code's `source`. */
export const vouchers = {
  ticket: { name: '活动票券', icon: 'i-ri-coupon-3-line', redeem: (id: string) => request('ticket/use', { id }) },
  three_training: {
    name: '创业三大训培训券',
    icon: 'i-ri-graduation-cap-line',
    redeem: (uk: string) => request('partner_apply/qrcodeVerify', { uk }),
  },
}
