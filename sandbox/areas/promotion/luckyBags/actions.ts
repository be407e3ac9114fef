/*
 * Serves two requests about lucky bags: the window of bag goods, and a user's own lucky money with
 * past purchases. Both start from one fixed list of mall goods and services, but the first leaves
 * out what is not on sale, while the second keeps it so that earlier purchases still count.
 * Nothing is stored here: amounts are worked out in cents from balance and orders and turned into
 * yuan at the end.
 */
import { pageOf, type Handlers } from '../../../core/handlers'
import { balanceOf, yuan } from '../../../core/money'
import { picture } from '../../../core/people'
import { sum } from '../../../core/rows'
import { dateTime, day } from '../../../core/time'
import { addPicture, discs } from '../../../services/cdn/drawing'
import { emoji } from '../../../services/cdn/shapes'
import { services } from '../../local/services'
import { cheapest, goodsNamed } from '../../mall/goods'
import { isOnSale } from '../../mall/listing'
import { shops } from '../../mall/shops'
import { allOrders, isService } from '../../order/orders'

const banner = addPicture(
  'fubao/banner.png',
  700,
  300,
  ['#f58a5e', '#d9341f'],
  `${discs(560, 150, '#fff')}${emoji('red-envelope', 470, 60, 180)}
  <g fill="#fff"><text x="48" y="140" font-size="58">福包超值购</text><text x="50" y="196" font-size="26" font-weight="400">每周上新，好物好价</text></g>`,
)

/**
 * A function rather than a constant, so the goods are looked up anew for each request.
 */
const bagGoods = () => [
  goodsNamed('山野土蜂蜜'),
  services.get(9001)!,
  goodsNamed('阳光青提'),
  services.get(9005)!,
  goodsNamed('雨前云雾绿茶'),
]

export const luckyBagActions = {
  'goods/fortunePackageGoods': (_, { origin }) => ({
    banner: picture(banner, origin),
    goods_list: bagGoods()
      .filter(isOnSale)
      .map(one => ({
        goods_id: one.id,
        type: shops.get(one.shop)!.type,
        thumb: picture(one.pictures[0]!, origin),
        title: one.title,
        price: yuan(cheapest(one).price),
        sales: one.sold,
      })),
    underway: {
      starttime_text: dateTime(Date.now() - 2 * day),
      endtime_text: dateTime(Date.now() + 5 * day),
      description: '第12期 · 山野好味',
    },
    next_underway: { description: '第13期' },
  }),
  'user/userBuyPackageGoods': ({ page }, { user }) => {
    const ids = bagGoods().map(({ id }) => id)
    const own = allOrders(user)
    // What an unpaid order has taken comes back if it is closed.
    const frozen = sum(own, ({ status, luckyOff = 0 }) => (status === 0 ? luckyOff : 0))
    // An order with lucky money in it counts with all its lines, another paid order only with
    // lines from the list above.
    const purchases = own
      .filter(({ paidAt }) => paidAt)
      .flatMap(order =>
        order.lines
          .filter(({ goods }) => order.luckyOff || ids.includes(goods.id))
          .map(({ goods }) => ({ type: isService(order) ? 2 : 1, opr_goods_id: goods.id })),
      )
    // Held money is added back to the balance: 300 cents left and 200 taken by an unpaid order
    // show as 500 in total, 200 of it frozen.
    return {
      user_luck: { money_lucky: yuan(balanceOf(user, 'lucky') + frozen), money_lucky_frozen: yuan(frozen) },
      package_list: pageOf(purchases, page),
    }
  },
} satisfies Partial<Handlers>
