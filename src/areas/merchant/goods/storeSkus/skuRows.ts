import { isTextOrNumber, listOf, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import type { StoredSku } from '../api'
import { entriesOf, type Combination } from '../combinations/rows'
import type { SkuRow } from '../handover'

export const isSkuRows = listOf(recordWith({ sku_title: isTextOrNumber }))

/** The edited goods already has SKUs: their entries may change, but not which ones there are. */
export const isStructureLocked = () => storage.get('isGoodsEdit') === true && storage.get('hasSku') === true

export const skuRowOf = (row: Combination): SkuRow => ({
  gav_id: row.valueIds,
  g_price: row.price,
  g_goods_num: row.stock,
  gs_sku_thumb: row.picture,
  sku_member_discount: row.memberPrice,
  sku_title: row.title,
})

export const combinationOf = (row: SkuRow, pictureKey?: string): Combination => ({
  key: String(row.gav_id),
  title: row.sku_title,
  valueIds: row.gav_id,
  ...entriesOf({
    price: row.g_price,
    memberPrice: row.sku_member_discount,
    stock: row.g_goods_num,
    picture: row.gs_sku_thumb,
    pictureKey,
  }),
})

/** A SKU from the host, as the editor holds it. */
export const loadedSkuRow = (sku: StoredSku): SkuRow => ({
  gav_id: sku.sku_value,
  g_price: sku.sku_price,
  g_goods_num: sku.sku_stock,
  gs_sku_thumb: sku.sku_thumb,
  sku_member_discount: sku.sku_member_discount,
  sku_title: sku.sku_title,
})
