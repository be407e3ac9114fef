/*
 * Turns people, goods and shelves into the shapes that the live API sends, and holds the name
 * tests for its searches. Picture paths are resolved against the request's origin, so the views
 * take it as an argument.
 */
import type { RoomUser } from '@/areas/live/api'
import type { ShelfEntry, StockedGoods } from '@/common/live/api'
import { yuan } from '../../core/money'
import { people, picture, type Person } from '../../core/people'
import { sum } from '../../core/rows'
import { cheapest, goods, type Goods } from '../mall/goods'
import { userFollows } from './audience'
import type { Room } from './rooms'

export const flag = (value: unknown): 0 | 1 => (value ? 1 : 0)

/** The searches for an anchor take part of the nickname or the whole mobile number. */
export const isFoundBy = (keyword: string, { nickname, mobile }: Person) =>
  nickname.includes(keyword.trim()) || mobile === keyword.trim()

/** The searches in lists of people take part of the nickname or the whole id. */
export const hasNameOrId = (keyword: string, { id, nickname }: RoomUser) =>
  nickname.includes(keyword.trim()) || String(id) === keyword.trim()

/**
 * Picks three fields by hand, so the rest of a person, such as the mobile number, stays out of the
 * answer. The id must exist.
 */
export function userView(userId: number, origin: string): RoomUser {
  const { id, nickname, avatar } = people.get(userId)!
  return { id, nickname, avatar: picture(avatar, origin) }
}

export const listedUserView = (userId: number, origin: string) => ({
  ...userView(userId, origin),
  fans_count: userFollows.rows.filter(({ otherId }) => otherId === userId).length,
})

/**
 * The price is that of the cheapest sku, but the stock is summed over all: skus with 3 and 5 left
 * give 8. The goods need at least one picture.
 */
export const goodsView = (one: Goods, origin: string): StockedGoods => ({
  goods_id: one.id,
  goods_image: picture(one.pictures[0]!, origin),
  goods_name: one.title,
  g_price: yuan(cheapest(one).price),
  g_goods_num: sum(one.skus, ({ stock }) => stock),
  g_sales_sort: one.sold,
})

/** Pinned goods come first. */
export const shelfView = ({ shelf }: Room, origin: string): ShelfEntry[] =>
  shelf
    .toSorted((a, b) => Number(b.isTop) - Number(a.isTop))
    .map(({ goodsId, isTop, isExplained }) => ({
      goods: goodsView(goods.get(goodsId)!, origin),
      is_top: flag(isTop),
      is_giref: flag(isExplained),
    }))
