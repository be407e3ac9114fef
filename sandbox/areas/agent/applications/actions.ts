/*
 * Answers the requests of the purchase application screens: banners, goods on sale, the user's
 * applications, the allowed prices, and filing, editing and paying. Reads go through
 * applicationsOf or ownApplication, so users meet none but their own records, and amounts kept in
 * cents leave as yuan. Writes go through readFiling, which returns a whole record or refuses. Once
 * the panel has decided on an application, a refused one can be edited, which files it anew, and
 * an approved one gets an order to pay.
 */
import type { ApplicationRow } from '@/areas/agent/applications/api'
import { pageOf, type Handlers } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { picture } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { minuteOf } from '../../../core/time'
import { cheapest, goodsOnSale } from '../../mall/goods'
import { beanRatio, beansFor } from '../beans'
import { applications, applicationsOf, isPaid, orderIdOf, ownApplication } from './applications'
import { banners } from './art'
import { offeredSku, readFiling } from './filing'
import { bandOf } from './terms'
import type { ApplicationRecord } from './types'

/**
 * Shared by the list rows and the detail view, so both show the same amounts. pay_status is worked
 * out from the order on each call and is not stored.
 */
const summaryOf = (application: ApplicationRecord) => ({
  shop_name: application.shop.name,
  goods_count: application.line.count,
  shengou_price: yuan(application.line.price),
  total_amount: yuan(application.total),
  refund_amount: yuan(application.refund),
  status: application.status,
  status_desc: application.reason,
  pay_status: isPaid(application) ? 1 : 0,
})

/**
 * Beans are rounded per piece and then multiplied, so the total is always the shown unit price
 * times the count. At 1000 cents and 3 pieces, a piece costs 25.39, rounded up to 26 beans, and
 * the total is 78; rounding the whole sum would give 77. The refund rounds down per piece: 900
 * cents over 3 pieces is 7.6, so 7 each and 21 in all. The division relies on a count of at least
 * 1.
 */
function rowOf(application: ApplicationRecord, origin: string): ApplicationRow {
  const { goods, sku, price, count } = application.line
  // Gives 0 for an application paid in money. Without a rounding function, beansFor falls back to
  // rounding up.
  const beans = (cents: number, round?: typeof Math.ceil) => (application.isInBeans ? beansFor(cents, round) : 0)
  return {
    ...summaryOf(application),
    id: application.id,
    goods: { goods_id: goods.id, sku_id: sku.id, goods_thumb: picture(sku.picture, origin), goods_name: goods.title },
    cheng_dou_pay: application.isInBeans ? 1 : 0,
    cheng_dou_shengou_price: beans(price),
    cheng_dou_total_amount: beans(price) * count,
    cheng_dou_refund_amount: beans(application.refund / count, Math.floor) * count,
    order_id: application.order ?? 0,
    bill_express_no: application.billNumber ?? '',
    created_at: minuteOf(application.filedAt),
  }
}

export const applicationActions = {
  'goods_shengou/home': (_, { origin }) => ({ banner_list: banners.map(path => picture(path, origin)) }),
  'goods_shengou/goodsIndex': ({ page, keyword = '' }, { origin }) =>
    pageOf(
      goodsOnSale()
        .filter(({ title }) => title.includes(keyword.trim()))
        .map(one => ({
          goods_id: one.id,
          goods_thumb: picture(one.pictures[0]!, origin),
          goods_name: one.title,
          goods_sales: one.sold,
          goods_price: yuan(bandOf(cheapest(one)).min),
        })),
      page,
    ),
  'goods_shengou/shengouIndex': ({ page, keyword = '' }, { user, origin }) =>
    pageOf(
      applicationsOf(user)
        .filter(({ shop, line }) => [shop.name, line.goods.title].some(text => text.includes(keyword.trim())))
        .map(one => rowOf(one, origin)),
      page,
    ),
  /** The decisions that the applicant has yet to act on. */
  'goods_shengou/shengouPopupIndex': ({ page }, { user }) =>
    pageOf(
      applicationsOf(user)
        .filter(one => one.status !== 0 && !isPaid(one))
        .map(({ id, shop, status, decidedAt }) => ({
          id,
          shop_name: shop.name,
          status,
          status_at: minuteOf(decidedAt),
        })),
      page,
    ),
  'goods_shengou/shengouConf': sent => {
    // offeredSku refuses goods that are off sale, so a price range is never given for them.
    // readFiling checks against the same bandOf.
    const { min, max } = bandOf(offeredSku(sent).sku)
    return { min_price: yuan(min), max_price: yuan(max), cheng_dou_ratio: beanRatio }
  },
  'goods_shengou/shengouShow': ({ id }, { user, origin }) => {
    // The id is looked up among the user's own applications, so another user's id is answered like
    // one that doesn't exist.
    const application = ownApplication(user, id)
    const { shop, line, licences, attachments } = application
    return {
      ...summaryOf(application),
      shop_phone: shop.phone,
      shop_address: shop.address,
      shop_longitude: shop.longitude,
      shop_latitude: shop.latitude,
      shop_business_licenses: licences.map(path => picture(path, origin)),
      shop_attachment: attachments.map(path => picture(path, origin)),
      goods_id: line.goods.id,
      sku_id: line.sku.id,
      bill_address: application.billTo,
      order_address: application.goodsTo,
    }
  },
  'goods_shengou/shengouSubmit': (sent, { user }) => {
    applications.add(readFiling(user, sent))
    return null
  },
  'goods_shengou/shengouUpdate': ({ id, ...sent }, { user }) => {
    // The id is split off from the form, because the record keeps its id while the other form
    // fields are read afresh.
    const application = ownApplication(user, id)
    // An application in review or approved must not change: staff would decide on other terms than
    // they saw, or the order would differ from its application.
    if (application.status !== 2) refuse('只有被拒绝的申购单才能修改')
    // readFiling finishes before anything is assigned, so a refused form leaves the old record
    // whole. On success the status returns to 0, the reason and decision time are cleared, and the
    // new filing time moves it to the top of the list.
    Object.assign(application, readFiling(user, sent))
    return null
  },
  'goods_shengou/shengouPay': ({ id }, { user }) => ({ order_id: orderIdOf(ownApplication(user, id)) }),
} satisfies Partial<Handlers>
