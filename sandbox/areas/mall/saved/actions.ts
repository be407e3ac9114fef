/*
 * Returns a user's favourite goods, followed shops and visited goods as paged lists. Each handler
 * takes the user's rows newest first, joins them with the goods or shops they refer to and passes
 * the result to pageOf. The order relies on the tables keeping their oldest rows first.
 */
import { pageOf, type Handlers } from '../../../core/handlers'
import { picture } from '../../../core/people'
import { day } from '../../../core/time'
import { goods } from '../goods'
import { mallRow } from '../lists'
import { follows } from '../shop/follows'
import { shops } from '../shops'
import { favourites, footprints } from './tables'

/** A user's rows, the newest first. */
const newestOf = <Row extends { user: number }>(rows: Row[], user: { id: number }) =>
  rows.filter(row => row.user === user.id).toReversed()

export const savedLists = {
  'order_operate/collectList': ({ page }, { user, origin }) => {
    // Favourites hold only the goods' id, so goods must stay in their table for as long as a
    // favourite refers to them.
    const rows = newestOf(favourites.all, user).map(row => {
      const { id, thumb, title, price, no_price } = mallRow(goods.get(row.goods)!, origin)
      return { goods_id: id, goods: { thumb, g_title: title, g_price: price, no_g_price: no_price } }
    })
    return pageOf(rows, page)
  },
  'order_operate/focusShop': ({ page }, { user, origin }) => {
    const rows = newestOf(follows.all, user).map(row => {
      const shop = shops.get(row.shop)!
      return {
        shop_id: shop.id,
        shop_type: shop.type,
        shop_headimage: picture(shop.picture, origin),
        shop_name: shop.name,
      }
    })
    return pageOf(rows, page)
  },
  'order_operate/browseRecord': ({ page, date }, { user, origin }) => {
    // `date` is a day of the month. The seven-day limit keeps the same day of earlier months out:
    // on the 20th, "18" finds visits of two days ago but not those of a month before. A missing
    // date becomes NaN and matches nothing.
    const rows = newestOf(footprints.all, user)
      .filter(({ at }) => new Date(at).getDate() === Number(date) && Date.now() - at < 7 * day)
      .map(row => mallRow(goods.get(row.goods)!, origin))
    return pageOf(rows, page)
  },
} satisfies Partial<Handlers>
