import { Envelope, type BusinessHandlers } from '../../../core/handlers'
import type { Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { isSoldBy, shopOf } from '../../order/orders'
import { agree, orderOf, payOut, refunds, reject, type Refund } from '../../order/refund/refunds'
import { refundNumber } from '../../order/refund/views'
import { shopAddresses } from '../addresses'
import { checkRefundCovered } from '../balance'
import { countedPage } from '../paging'
import { ownShop } from '../shops'
import { application, olderRefund, refundDetail, refundRow } from './views'

type Sent = Partial<Record<'or_id' | 'or_sn' | 'shop_id' | 'shop_type', string>>

/** The refund with this id or number. It must be of one of the user's shops, and of the one that the call names. */
function shopRefund(user: Person, { or_id, or_sn, shop_id, shop_type }: Sent) {
  const refund = refunds.find(one => String(one.id) === or_id || refundNumber(one) === or_sn)
  if (!refund || !isSoldBy(user, orderOf(refund))) return refuse('退款申请不存在')
  const { id, type } = shopOf(orderOf(refund))
  if ((shop_id && shop_id !== String(id)) || (shop_type && shop_type !== String(type))) refuse('该申请不属于当前店铺')
  return refund
}

/** The address that was chosen, or else the shop's default one. */
function returnAddressFor(refund: Refund, id: string | undefined): Refund['returnTo'] {
  const ofShop = shopAddresses.filter(row => row.shop_id === orderOf(refund).shop)
  const row = id
    ? (ofShop.find(one => String(one.id) === id) ?? refuse('退货地址不存在'))
    : (ofShop.find(one => one.is_default === 1) ?? refuse('请先设置退货地址'))
  const area_name = row.province_name + row.city_name + row.district_name
  return { name: row.name, phone: row.phone, area_name, address: row.address.replace(area_name, '') }
}

export const shopRefundActions = {
  'order/refundIndex': ({ page, shop_id }, { user, origin }) => {
    const { id } = ownShop(user, shop_id)
    const all = refunds.filter(refund => orderOf(refund).shop === id).toSorted((a, b) => b.appliedAt - a.appliedAt)
    return countedPage(all, page, refund => refundRow(refund, origin))
  },
  'order/refundDetail': (sent, { user, origin }) => refundDetail(shopRefund(user, sent), origin),
  'order/orderDetails': (sent, { user, origin }) => olderRefund(shopRefund(user, sent), origin),
  'order/orderRefundApplyView': (sent, { user }) => application(shopRefund(user, sent)),
  'order/refusedOrder': (sent, { user }) => {
    // The older pages send no reason.
    reject(shopRefund(user, sent), sent.remark ?? '商家未同意本次申请。')
    return new Envelope(null, { msg: '已拒绝' })
  },
  'order/okRefund': (sent, { user }) => {
    const refund = shopRefund(user, sent)
    if (refund.type !== 1) refuse('退款类型不符')
    checkRefundCovered(refund)
    agree(refund)
    return new Envelope(null, { msg: '退款成功' })
  },
  'order/delayRefund': (sent, { user }) => {
    const refund = shopRefund(user, sent)
    if (refund.type !== 2) refuse('退款类型不符')
    // The host pays in state 4 whether or not the goods are back.
    if (refund.state === 4) {
      checkRefundCovered(refund)
      payOut(refund)
      return new Envelope(null, { msg: '退款成功' })
    }
    const returnTo = returnAddressFor(refund, sent.shop_address_id)
    agree(refund)
    refund.returnTo = returnTo
    return new Envelope(null, { msg: '已同意退货' })
  },
} satisfies Partial<BusinessHandlers>
