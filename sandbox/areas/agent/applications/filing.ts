/*
 * Turns a submitted form, all of it text, into an application record ready to store. Shop details,
 * goods, count, price, amounts and addresses are checked in turn, and the first failure ends the
 * request through refuse, so nothing half-checked is returned. The record is always in review and
 * has no id; the caller adds it to the table or lays it over a refused application.
 */
import type { Filing, Receiver } from '@/areas/agent/applications/api'
import { toCents } from '../../../core/fields'
import type { Texts } from '../../../core/handlers'
import type { Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { goods, skuOf } from '../../mall/goods'
import { isOnSale } from '../../mall/listing'
import { addressRecord, deliverTo } from '../../order/addresses'
import { orderLine } from '../../order/lines'
import { bandOf } from './terms'
import type { ApplicationRecord } from './types'

/**
 * Unknown goods and goods off sale get the same refusal, so callers can use the result without a
 * check.
 */
export function offeredSku({ goods_id, sku_id }: Record<'goods_id' | 'sku_id', string>) {
  const one = goods.get(goods_id)
  return one && isOnSale(one) ? { one, sku: skuOf(one, sku_id) } : refuse('商品已下架')
}

function receiverOf(user: Person, addressId: string): Receiver {
  // An empty id is refused without a lookup, as is an address that deliverTo doesn't find for this
  // user.
  const row = (addressId && deliverTo(user, addressId)) || refuse('收货地址不存在')
  const { id, name, phone, area_name, raw_address } = addressRecord(row)
  return { id, name, phone, area_name, address: raw_address }
}

/** Checks a form against the band, and its amounts against its price. */
export function readFiling(user: Person, sent: Texts<Filing>): Omit<ApplicationRecord, 'id'> {
  // Parsed before the checks, since an empty list of licences must be refused too. Text that isn't
  // JSON throws here.
  const licences: string[] = JSON.parse(sent.shop_business_licenses)
  if (!sent.shop_name || !sent.shop_phone || !sent.shop_address || !licences.length) refuse('请填写完整的店铺信息')

  const { one, sku } = offeredSku(sent)
  const count = Number(sent.goods_count)
  // An empty field becomes 0 and other text NaN, so both fail here, as does 2.5.
  if (!Number.isInteger(count) || count < 1) refuse('商品数量需为正整数')
  if (count > sku.stock) refuse(`库存不足，最多可申购${sku.stock}件`)

  // The price may have fractions of a cent.
  const price = Number((Number(sent.shengou_price) * 100).toFixed(6))
  const { min, max } = bandOf(sku)
  // Written as a negated range so that NaN is refused too. Both ends are allowed, which is why the
  // float noise is rounded off first: 19.99 * 100 gives 1998.9999999999998 and would miss a
  // minimum of 1999.
  if (!(price >= min && price <= max)) refuse('铺货价格不在允许范围内')
  // Accepts an amount rounded either way from half a cent, with a little room for float noise. At
  // 12.345 yuan, 3 pieces come to 3703.5 cents, so 37.03 and 37.04 both pass and 37.05 is refused.
  const centsOf = (text: string, exact: number) => {
    const cents = toCents(text)
    return Math.abs(cents - exact) < 0.501 ? cents : refuse('金额有误，请重新填写')
  }

  // The line keeps the price in whole cents while the total comes from the exact one, so the total
  // can differ from line price times count: 1235 * 3 is 3705, against 3704 above.
  return {
    user: user.id,
    shop: {
      name: sent.shop_name,
      phone: sent.shop_phone,
      address: sent.shop_address,
      longitude: sent.shop_longitude,
      latitude: sent.shop_latitude,
    },
    licences,
    attachments: JSON.parse(sent.shop_attachment),
    line: orderLine(one, sku, count, Math.round(price)),
    total: centsOf(sent.total_amount, price * count),
    refund: centsOf(sent.refund_amount, (price - min) * count),
    isInBeans: sent.cheng_dou_pay === '1',
    billTo: receiverOf(user, sent.bill_address_id),
    goodsTo: receiverOf(user, sent.order_address_id),
    status: 0,
    reason: '',
    filedAt: Date.now(),
    decidedAt: undefined,
  }
}
