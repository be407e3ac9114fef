import type { BusinessHandlers } from '../../core/handlers'
import { yuan } from '../../core/money'
import { people, picture } from '../../core/people'
import { dateTime, day } from '../../core/time'
import type { Shop } from '../mall/shops'
import { toPay } from '../order/orders'
import { paidOrdersOf, shopBalance } from './balance'
import { ownShop, selectedShop, selectShop, shopsOf } from './shops'

const dateOf = (at: number | undefined) => dateTime(at).slice(0, 10)

function figuresOf(shop: Shop, at: number) {
  const paid = paidOrdersOf(shop).filter(order => dateOf(order.paidAt) === dateOf(at))
  const browsers = 20 + ((shop.id * 37 + Number(dateOf(at).slice(-2)) * 11) % 90)
  return {
    amount: yuan(paid.reduce((sum, order) => sum + toPay(order), 0)),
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

export const homeActions = {
  'shop/home': ({ shop_id }, { user, origin }) => {
    const shop = shop_id ? ownShop(user, shop_id) : selectedShop(user)
    if (shop) selectShop(user, shop)
    return { home_info: shop && homeOf(shop, origin) }
  },
  'shop/index': (_, { user, origin }) => {
    const rows = (type: number) =>
      shopsOf(user)
        .filter(shop => shop.type === type)
        .map(({ id, name, picture: path }) => ({
          shop_id: id,
          shop_name: name,
          dtl_headimage: picture(path, origin),
          audit_status: 1 as const,
          dtl_contact_name: '',
        }))
    return { online_list: rows(1), offline_list: rows(2), other_list: [] }
  },
} satisfies Partial<BusinessHandlers>
