import { openPage } from '@/kit/pages'
import type { Stored } from '@/kit/storage'
import type { GoodsDetails } from '../api'
import type { SkuRow } from '../handover'
import { builderKeys, seedBuilder } from '../storeSkus/builderStorage'
import type { Draft } from './draft'

export interface PriceField {
  name: 'g_price' | 'g_member_discount' | 'g_goods_num'
  label: string
  placeholder: string
  unit?: string
  help?: string
}

/** What differs between the editor's two routes. */
export interface EditorRoute {
  /** An online goods can't be saved without a description. */
  needsDescription: boolean
  priceFields: PriceField[]
  openSkus: (draft: Draft) => unknown
  /** The storage keys of its SKU pages, beside those that both routes clear. */
  skuKeys: readonly (keyof Stored)[]
  /** Prepares its SKU pages for a goods that came with SKUs. */
  seedSkus?: (goodsInfo: GoodsDetails, rows: SkuRow[], isWanted: () => boolean) => unknown
}

const price: PriceField = { name: 'g_price', label: '价格', placeholder: '请输入价格' }
const stock: PriceField = { name: 'g_goods_num', label: '库存', placeholder: '请输入数量' }

export const addGoods: EditorRoute = {
  needsDescription: true,
  priceFields: [price, { name: 'g_member_discount', label: '会员价', placeholder: '请输入会员价' }, stock],
  openSkus: () => openPage('pages/business/goodsManage/goodsSpecifications'),
  skuKeys: builderKeys,
  seedSkus: seedBuilder,
}

export const publishGoods: EditorRoute = {
  needsDescription: false,
  priceFields: [
    price,
    stock,
    { name: 'g_member_discount', label: '会员价格', placeholder: '0', unit: '元', help: '此价格为会员价' },
  ],
  openSkus: ({ specName }) =>
    openPage('pages/business/goodsManage/SpecificationsName', { specName: JSON.stringify(specName) }),
  skuKeys: [],
}
