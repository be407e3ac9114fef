/*
 * Keeps who follows which shop and serves the details of online shops. A row in `follows` is one
 * follow: shop/followShops adds or removes it, and followOf and fansOf read the same table, so the
 * flag and the fan count change together. Loading the module also registers the licence picture
 * that shop/shopDetails points to.
 */
import type { Handlers } from '../../../core/handlers'
import { people, picture, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { documents } from '../../../services/cdn'
import { shops, type Shop } from '../shops'
import { completeTask } from '../../promotion/points/tasks'

const licence = 'shops/licence.png'
const licenceLines = [
  '名称：示例店铺',
  '类型：个体工商户',
  '经营范围：食品、日用百货零售',
  '登记机关：示例市场监督管理局',
]
// The type is stated because the content is SVG although its path ends in .png. Lines stand 80
// units apart from y = 300, which puts the fourth at 540, inside the frame that ends at 670.
documents.set(licence, {
  type: 'image/svg+xml',
  text: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1000 700" font-family="serif"><path fill="#fbf6e9" d="M0 0h1000v700H0z"/><path fill="none" stroke="#c8963e" stroke-width="6" d="M30 30h940v640H30z"/><text x="500" y="170" font-size="76" text-anchor="middle" fill="#a87820">营业执照（样张）</text>${licenceLines.map((line, i) => `<text x="120" y="${300 + i * 80}" font-size="36" fill="#444">${line}</text>`).join('')}<circle cx="820" cy="540" r="80" fill="none" stroke="#d8382a" stroke-width="8" opacity=".7"/></svg>`,
})

/** The oldest first. */
export const follows = table<{ id: number; user: number; shop: number }>('follows', () =>
  [3, 8, 5, 7, 2].map((shop, i) => ({ id: i + 1, user: 1, shop })),
)
/**
 * An undefined user equals no row's id, so no follow is found and callers may pass a visitor
 * without an account.
 */
export const followOf = (user: Person | undefined, shop: Shop) =>
  follows.find(row => row.user === user?.id && row.shop === shop.id)
/** Most fans have no account in the sandbox. */
export const fansOf = (shop: Shop) =>
  380 + ((shop.id * 1733) % 9000) + follows.filter(row => row.shop === shop.id).length

/**
 * Handlers can use the result without a null check, as an unknown or missing id goes to refuse.
 */
export const shopOf = (id: string | undefined) => shops.get(id) ?? refuse('店铺不存在')

export const shopFollows = {
  'shop/shopDetails': ({ shop_id }, { visitor, origin }) => {
    const shop = shopOf(shop_id)
    // Local shops are turned away with the same words as an unknown id.
    if (shop.type === 2) refuse('店铺不存在')
    const owner = people.get(shop.owner)!
    // Several values are derived from the shop, so they stay the same on every call. A star of
    // "4.9" gives 4.8 for service and 4.6 for logistics. The remainders keep the month between 1
    // and 9 and the day between 10 and 19, which the fixed leading digits rely on.
    return {
      head_image: picture(shop.picture, origin),
      shop_name: shop.name,
      focus: !!followOf(visitor, shop),
      shop_fans_num: fansOf(shop),
      shop_description: shop.star,
      shop_service: (Number(shop.star) - 0.1).toFixed(1),
      shop_logistics: (Number(shop.star) - 0.3).toFixed(1),
      shop_tell: `0872-267${String(1000 + shop.id * 111)}`,
      shop_contact_name: owner.nickname,
      shop_area: '云南省 大理白族自治州 大理市',
      shop_create_time: `202${shop.id % 4}-0${1 + (shop.id % 9)}-1${shop.id % 10}`,
      dtl_business_license: picture(licence, origin),
    }
  },
  'shop/followShops': ({ shop_id }, { user }) => {
    const shop = shopOf(shop_id)
    const follow = followOf(user, shop)
    // The same call follows and unfollows, so sending it twice restores the first state.
    if (follow) follows.remove(follow)
    else {
      // Only following reports the task. Following again after an unfollow calls completeTask once
      // more.
      follows.add({ user: user.id, shop: shop.id })
      completeTask(user, 'follow')
    }
    return null
  },
} satisfies Partial<Handlers>
