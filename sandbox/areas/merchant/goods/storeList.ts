/*
 * Lists a merchant's goods and services and makes the small changes that need no editor: stock,
 * status, the mark for new goods, and removal. The `store_goods/` calls work on services and the
 * `goods/` calls on mall goods. A change first fetches the item for this user through `ownService`
 * or `ownGoods` and then works on that object.
 */
import { Envelope, type BusinessHandlers } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { refuse } from '../../../core/refuse'
import { services } from '../../local/services'
import { goods, totalStock, type Goods } from '../../mall/goods'
import { countedPage } from '../paging'
import { ownShop } from '../shops'
import { detailsOf, summaryOf } from './details'
import { moveTo, ownGoods, ownService, remove, stockFrom, withStatus } from './own'

/**
 * Null without a giveaway; the list of services sends an empty string in its place.
 */
const giveawayOf = ({ giveaway }: Goods) => (giveaway ? { f_status: giveaway } : null)

export const storeListActions = {
  'store_goods/goodsList': ({ shop_id, sg_status, page }, { user }) =>
    countedPage(withStatus(services.all, ownShop(user, shop_id), sg_status), page, one => ({
      sg_id: one.id,
      sg_title: one.title,
      sg_price: yuan(one.skus[0]!.fullPrice),
      sg_stock: totalStock(one),
      sg_virtual_sales: one.sold,
      sg_goods_img: one.hasBrokenPictures ? one.pictures.join(',') : JSON.stringify(one.pictures),
      free_goods: giveawayOf(one) ?? ('' as const),
    })),
  'store_goods/editInventory': ({ goods_id, stock }, { user }) => {
    // The stock is set on the first SKU, the same one whose full price the list shows.
    ownService(user, goods_id).skus[0]!.stock = stockFrom(stock)
    return new Envelope(null, { msg: '修改成功' })
  },
  'store_goods/updateDraftBox': ({ goods_id, status }, { user }) => {
    moveTo(status, ownService(user, goods_id))
    return new Envelope(null, { msg: '操作成功' })
  },
  'store_goods/isGoodsDel': ({ goods_id }, { user }) => {
    remove(ownService(user, goods_id))
    return null
  },

  'goods/goodsList': ({ shop_id, g_status, page }, { user }) =>
    countedPage(withStatus(goods.all, ownShop(user, shop_id), g_status), page, one => ({
      ...summaryOf(one),
      g_sales: one.sold,
      g_is_new: one.isNew ? (1 as const) : (0 as const),
      free_goods: giveawayOf(one),
    })),
  'goods/goodsDetails': ({ goods_id }, { user, origin }) => detailsOf(ownGoods(user, goods_id), origin),
  'goods/editInventory': ({ goods_id, g_goods_num, sku }, { user }) => {
    const { skus, specs } = ownGoods(user, goods_id)
    // A lone number cannot tell which SKU it is meant for, so goods with specs must send `sku`.
    if (!sku && specs.length) refuse('多规格商品请按规格修改库存')
    // Both forms end up as a map of entries: `g_goods_num` '12' without `sku` becomes `{ 0: { id,
    // sku_stock: '12' } }`, with the id of the first SKU.
    const sent: Record<string, { id: string | number; sku_stock?: string }> = sku
      ? JSON.parse(sku)
      : { 0: { id: skus[0]!.id, sku_stock: g_goods_num } }
    // Finds every SKU and reads every stock before the loop below sets one, so a single bad entry
    // leaves all stocks unchanged.
    const changes = Object.values(sent).map(({ id, sku_stock }) => ({
      target: skus.find(one => one.id === Number(id)) ?? refuse('商品规格不存在'),
      stock: stockFrom(sku_stock),
    }))
    for (const { target, stock } of changes) target.stock = stock
    return new Envelope(null, { msg: '修改成功' })
  },
  'goods/updateDraftBox': ({ goods_id, g_status }, { user }) => {
    moveTo(g_status, ownGoods(user, goods_id))
    return null
  },
  'goods/setNewProduct': ({ goods_id, is_new_type }, { user }) => {
    // Anything but the text '1' clears the mark.
    ownGoods(user, goods_id).isNew = is_new_type === '1'
    return null
  },
  'goods/isGoodsDel': ({ goods_id }, { user }) => {
    remove(ownGoods(user, goods_id))
    return null
  },
} satisfies Partial<BusinessHandlers>
