/*
 * Lets an anchor search the goods on sale and put them on or take them off the shelf of their own
 * room. The ids arrive as one comma-separated text.
 */
import { pageOf, type Handlers } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { refuse } from '../../../core/refuse'
import { goodsOnSale } from '../../mall/goods'
import { roomOf } from '../rooms'
import { awardOf } from '../statistics/figures'
import { goodsView } from '../views'

export const shelfActions = {
  'live_new/goodsSearchIndex': ({ keyword, page }, { origin }) => {
    const rows = goodsOnSale()
      .filter(({ title }) => title.includes(keyword.trim()))
      .map(one => ({ ...goodsView(one, origin), daihuo_award_amount: yuan(awardOf(one)), g_unit: '件' }))
    return pageOf(rows, page)
  },
  'live_new/goodsStore': ({ goods_ids }, { user }) => {
    const { isVerified, shelf } = roomOf(user)
    if (!isVerified) refuse('请先完成实名认证')
    // Every id is looked up before the first push, so a single id that is off sale refuses the
    // request and leaves the shelf unchanged.
    const chosen = goods_ids
      .split(',')
      .map(id => goodsOnSale().find(one => String(one.id) === id) ?? refuse('商品已下架'))
    // The test sees earlier pushes too: '7,7' adds goods 7 once.
    for (const { id } of chosen)
      if (!shelf.some(({ goodsId }) => goodsId === id)) shelf.push({ goodsId: id, isTop: false, isExplained: false })
    return null
  },
  'live_new/goodsDestroy': ({ goods_ids }, { user }) => {
    const room = roomOf(user)
    room.shelf = room.shelf.filter(({ goodsId }) => !goods_ids.split(',').includes(String(goodsId)))
    return null
  },
} satisfies Partial<Handlers>
