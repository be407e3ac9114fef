import { accepted, request, type Id } from '@/config/request'
import { openPage } from '@/kit/pages'
import { isText } from '@/kit/shape'
import type { ShopId } from '../../api'
import { mapRows, type CountedReply } from '../../paging'
import type { GoodsStatus, Numeric } from '../api'
import { parseList } from '../jsonText'
import type { Giveaway } from './api'

/** A row of the list, whichever kind of shop it comes from. */
export interface ShelfGoods {
  id: Id
  title: string
  price: Numeric
  stock: Numeric
  sales: Numeric
  /** A path. */
  picture?: string
  /** It takes part in the free giveaway. */
  isLocked: boolean
  /* Only online */
  hasSkus?: boolean
  isNew?: boolean
}

type Answer = Promise<{ code: number; msg: string }>

export interface ShelfKind {
  /** Its menu has more items and asks before a change of state, which then says nothing. A tap on a row closes it. */
  isOnline: boolean
  readPage: (shop_id: ShopId, status: GoodsStatus, page: number) => Promise<CountedReply<ShelfGoods>>
  saveStock: (goods: ShelfGoods, stock: string) => Answer
  move: (goods: ShelfGoods, status: GoodsStatus) => Answer
  remove: (goods: ShelfGoods) => Answer
  publish: () => unknown
  edit: (goods: ShelfGoods) => unknown
}

const options = { isBusiness: 1, isReturn: 1 } as const
const isGivenAway = (giveaway?: Giveaway) => !!giveaway && [1, 2].includes(giveaway.f_status)

export const storeShelf: ShelfKind = {
  isOnline: false,
  readPage: async (shop_id, sg_status, page) =>
    mapRows(await request('store_goods/goodsList', { page, sg_title: '', sg_status, shop_id }, options), row => ({
      id: row.sg_id,
      title: row.sg_title,
      price: row.sg_price,
      stock: row.sg_stock,
      sales: row.sg_virtual_sales,
      picture: parseList<string>(row.sg_goods_img, isText)[0],
      isLocked: isGivenAway(row.free_goods),
    })),
  saveStock: ({ id }, stock) => request('store_goods/editInventory', { goods_id: id, stock }, options),
  move: ({ id }, status) => request('store_goods/updateDraftBox', { goods_id: id, status }, options),
  remove: ({ id }) => request('store_goods/isGoodsDel', { goods_id: id }, options),
  publish: () => openPage('pages/business/goodsManage/publishGoods'),
  edit: ({ id }) => openPage('pages/business/goodsManage/publishGoods', { title: '编辑', g_id: id }),
}

export const onlineShelf: ShelfKind = {
  isOnline: true,
  readPage: async (shop_id, g_status, page) =>
    mapRows(await request('goods/goodsList', { page, per_page: '', g_title: '', g_status, shop_id }, options), row => ({
      id: row.g_id,
      title: row.g_title,
      price: row.g_price,
      stock: row.g_goods_num,
      sales: row.g_sales,
      picture: row.goods_details?.gd_main_figure,
      isLocked: isGivenAway(row.free_goods),
      hasSkus: !!row.goods_sku?.length,
      isNew: row.g_is_new === 1,
    })),
  async saveStock({ id: goods_id }, g_goods_num) {
    // The call sets the prices too, and those of the list may be outdated.
    const reading = request('goods/goodsDetails', { goods_id }, options)
    const { g_price, g_member_discount } = (await accepted(reading)).data
    return request('goods/editInventory', { goods_id, g_price, g_member_discount, g_goods_num }, options)
  },
  move: ({ id }, g_status) => request('goods/updateDraftBox', { goods_id: id, g_status }, options),
  remove: ({ id }) => request('goods/isGoodsDel', { goods_id: id }, options),
  publish: () => openPage('pages/business/goodsManage/addGoods', { type: 1 }),
  edit: ({ id }) => openPage('pages/business/goodsManage/addGoods', { type: 2, g_id: id }),
}
