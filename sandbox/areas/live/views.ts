import type { RoomUser, ShelfEntry } from '@/areas/live/api'
import { yuan } from '../../core/money'
import { people, picture } from '../../core/people'
import { cheapest, goods } from '../mall/goods'
import { userFollows } from './audience'
import type { Room } from './rooms'

export function userView(userId: number, origin: string): RoomUser {
  const { id, nickname, avatar } = people.get(userId)!
  return { id, nickname, avatar: picture(avatar, origin) }
}

export const listedUserView = (userId: number, origin: string) => ({
  ...userView(userId, origin),
  fans_count: userFollows.rows.filter(({ otherId }) => otherId === userId).length,
})

/** Pinned goods come first. */
export const shelfView = ({ shelf }: Room, origin: string): ShelfEntry[] =>
  shelf
    .toSorted((a, b) => Number(b.isTop) - Number(a.isTop))
    .map(({ goodsId, isTop, isExplained }) => {
      const found = goods.get(goodsId)!
      return {
        goods: {
          goods_id: found.id,
          goods_image: picture(found.pictures[0]!, origin),
          goods_name: found.title,
          g_price: yuan(cheapest(found).price),
        },
        is_top: isTop ? 1 : 0,
        is_giref: isExplained ? 1 : 0,
      }
    })
