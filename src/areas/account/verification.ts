// @unocss-include: this file contains icon class names
import { request } from '@/config/request'

/** What staff can redeem by scanning, keyed by the QR code's `source`. */
export const verifiable = {
  ticket: { name: '活动票券', icon: 'i-ri-coupon-3-line', verify: (id: string) => request('ticket/use', { id }) },
  three_training: {
    name: '创业三大训培训券',
    icon: 'i-ri-graduation-cap-line',
    verify: (uk: string) => request('partner_apply/qrcodeVerify', { uk }),
  },
}
