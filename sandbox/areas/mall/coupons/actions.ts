/*
 * Lets a user pass a coupon on to someone else and find goods to spend it on. For a gift, the user
 * searches for a person, looks at their details and then names them as the receiver. Requests that
 * name a coupon go through heldBy, which accepts only the caller's own.
 */
import { pageOf, type Handlers } from '../../../core/handlers'
import { findPerson, people, picture, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { documents, emojiPictures } from '../../../services/cdn'
import { coupons, isUnused } from '../../order/coupons'
import { cheapest, goods } from '../goods'
import { mallRow } from '../lists'

emojiPictures.set('zozive_daz/static/demo6.jpg', 'bust-in-silhouette')
documents.set('zozive_daz/static/goods/outTime.png', {
  type: 'image/svg+xml',
  text: '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100"><g fill="none" stroke="#8a8f99"><circle cx="50" cy="50" r="46" stroke-width="3"/><circle cx="50" cy="50" r="39"/></g><text x="50" y="58" font-size="22" font-weight="700" text-anchor="middle" fill="#8a8f99" transform="rotate(-20 50 50)">已过期</text></svg>',
})

const heldBy = (user: Person, id: string) =>
  coupons.find(one => one.user === user.id && String(one.id) === id) ?? refuse('福利券不存在')

/**
 * Gives out only these four fields of a person. An empty avatar stays empty instead of being
 * turned into a picture address.
 */
const foundUser = ({ id, avatar, nickname, mobile }: Person, origin: string) => ({
  id,
  avatar: avatar && picture(avatar, origin),
  nickname,
  mobile,
})

export const couponGifts = {
  'user/search': ({ keyword = '', page }, { user, origin }) => {
    // Only his whole number finds the caller himself.
    const found = people.filter(({ id, nickname, mobile }) =>
      id === user.id ? !!mobile && mobile === keyword : nickname.includes(keyword) || mobile.includes(keyword),
    )
    // An empty keyword lists everyone except the caller, because every nickname includes the empty
    // string.
    const rows = found.map(person => foundUser(person, origin))
    return pageOf(rows, page)
  },
  'user/getUserInfoById': ({ user_id }, { origin }) => foundUser(findPerson(user_id), origin),
  'coupon/give': ({ id, donee_id }, { user }) => {
    const coupon = heldBy(user, id)
    const receiver = people.get(donee_id) ?? refuse('受赠人不存在')
    if (receiver.id === user.id) refuse('不能转赠给自己')
    // The coupon itself must allow giving and be unused. All checks come before the owner changes.
    if (!coupon.give || !isUnused(coupon)) refuse('该福利券不可转赠')
    // The same row changes hands, keeping its id. From then on heldBy refuses the giver and
    // accepts the receiver.
    coupon.user = receiver.id
    return null
  },
  'coupon/goods_index': ({ coupon_user_id, keyword = '', page }, { user, origin }) => {
    const { useType, from } = heldBy(user, coupon_user_id)
    // The coupon's minimum is in yuan and prices are in cents: a minimum of 50 keeps goods whose
    // cheapest SKU costs at least 5000. A coupon of use type 4 finds no goods.
    const rows = goods
      .filter(one => useType !== 4 && one.source !== 'integral' && cheapest(one).price >= from * 100)
      .filter(one => one.title.includes(keyword))
      .map(one => {
        const { id, thumb, title, price, sales_sort } = mallRow(one, origin)
        const is_daili = one.source === 'daili' ? (1 as const) : (0 as const)
        return { g_id: id, g_image: thumb, g_title: title, is_daili, g_price: price, g_sales_sort: sales_sort }
      })
    return pageOf(rows, page)
  },
} satisfies Partial<Handlers>
