import type { Person } from '../../core/people'
import { refuse } from '../../core/refuse'
import { memory } from '../../core/tables'
import { shops, type Shop } from '../mall/shops'

/** A sub-account acts for its merchant. */
export const merchantIdOf = (user: Person) => user.master ?? user.id

/** The approved shops that this user may work in. */
export const shopsOf = (user: Person) => shops.filter(shop => shop.owner === merchantIdOf(user))

/** The shop with this id, if it is the user's; any other id is refused. */
export const ownShop = (user: Person, id: string | number | undefined) =>
  shopsOf(user).find(shop => String(shop.id) === String(id)) ?? refuse('店铺不存在')

export function checkShopName(name: string | undefined) {
  if (!name?.trim()) refuse('请输入店铺名称')
  if (shops.find(shop => shop.name === name)) refuse('该店铺名称已被使用')
}

/** The id of each user's last selected shop. */
const selected = memory(
  'selected shops',
  () => new Map([1, 3, 4].map(id => [id, shops.find(shop => shop.owner === id)!.id])),
)
export const selectedShop = (user: Person) => shops.get(selected().get(user.id) ?? selected().get(merchantIdOf(user)))
export const selectShop = (user: Person, shop: Shop) => void selected().set(user.id, shop.id)

/** For a page sample's `stored`: the app starts in this shop. */
export const startIn = (id: number, type: Shop['type']) => ({
  shopId: String(id),
  shopType: String(type),
  shopStatus: '3',
})
