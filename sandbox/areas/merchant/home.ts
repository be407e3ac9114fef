/*
 * Builds a merchant's home page and list of shops. `shop/home` settles on a shop, makes it the
 * selected one and gives its balance with the figures of today and yesterday. `shop/index` brings
 * shops and applications into rows of one shape and splits them by shop type, with those the user
 * assists in a list of their own.
 */
import type { ShopRow } from '@/areas/merchant/api'
import type { BusinessHandlers } from '../../core/handlers'
import { yuan } from '../../core/money'
import { people, picture } from '../../core/people'
import { sum } from '../../core/rows'
import { dateOf, day } from '../../core/time'
import type { Shop } from '../mall/shops'
import { toPay } from '../order/orders'
import { paidOrdersOf, shopBalance } from './balance'
import { applications, isAssistant, type ShopApplication } from './onboarding/applications'
import { profileOf } from './profiles'
import { merchantIdOf, ownShop, selectedShop, selectShop, shopsOf } from './shops'

function figuresOf(shop: Shop, at: number) {
  // Compares dates, not times, so `at` can be any moment of the wanted day.
  const paid = paidOrdersOf(shop).filter(order => dateOf(order.paidAt) === dateOf(at))
  // Derives a number between 20 and 109 that stays the same all day for a shop. Shop 2 on a date
  // ending in 15 gives 74 + 165 = 239, then 239 % 90 = 59, so 79. Paid orders are added on top,
  // which keeps visits above orders.
  const browsers = 20 + ((shop.id * 37 + Number(dateOf(at).slice(-2)) * 11) % 90)
  return {
    amount: yuan(sum(paid, toPay)),
    visits: browsers + paid.length,
    orders: paid.length,
  }
}

function homeOf(shop: Shop, origin: string) {
  const [today, yesterday] = [figuresOf(shop, Date.now()), figuresOf(shop, Date.now() - day)]
  return {
    info: {
      shop_id: shop.id,
      shop_type: shop.type,
      shop_status: 3,
      shop_name: shop.name,
      dtl_headimage: picture(shop.picture, origin),
      user_nickname: people.get(shop.owner)!.nickname,
    },
    wallet: { balance: yuan(shopBalance(shop).available) },
    stat: {
      today_amount: today.amount,
      today_visit_count: today.visits,
      today_order_count: today.orders,
      yesterday_amount: yesterday.amount,
      yesterday_visit_count: yesterday.visits,
      yesterday_order_count: yesterday.orders,
    },
  }
}

const approvedRow = (shop: Shop, origin: string): ShopRow => ({
  shop_id: shop.id,
  shop_name: shop.name,
  dtl_headimage: picture(shop.picture, origin),
  audit_status: 1,
  dtl_contact_name: profileOf(shop).contact,
})

/**
 * `shop_id` carries the application's own id here; `shop/detail` and `shop/update` look
 * applications up by it.
 */
const applicationRow = ({ id, shop, status }: ShopApplication, origin: string): ShopRow => ({
  shop_id: id,
  shop_name: shop.shop_name,
  dtl_headimage: picture(shop.dtl_headimage, origin),
  audit_status: status,
  dtl_contact_name: shop.dtl_contact_name,
})

export const homeActions = {
  'shop/home': ({ shop_id }, { user, origin }) => {
    const shop = shop_id ? ownShop(user, shop_id) : selectedShop(user)
    // Asking for a home page also switches the selection, which a later call without `shop_id`
    // falls back on.
    if (shop) selectShop(user, shop)
    // Without a shop, `home_info` stays empty and no figures are computed.
    return { home_info: shop && homeOf(shop, origin) }
  },
  'shop/index': (_, { user, origin }) => {
    // Applications with status 1 are left out, as the rows with that audit status come from
    // `shopsOf`.
    const own = [
      ...shopsOf(user).map(shop => ({ type: shop.type, row: approvedRow(shop, origin) })),
      ...applications
        .filter(({ owner, status }) => owner === merchantIdOf(user) && status !== 1)
        .map(application => ({ type: application.shop.shop_type, row: applicationRow(application, origin) })),
    ]
    const ofType = (wanted: number) => own.filter(({ type }) => type === wanted).map(({ row }) => row)
    return {
      online_list: ofType(1),
      offline_list: ofType(2),
      other_list: applications.filter(one => isAssistant(user, one)).map(one => applicationRow(one, origin)),
    }
  },
} satisfies Partial<BusinessHandlers>
