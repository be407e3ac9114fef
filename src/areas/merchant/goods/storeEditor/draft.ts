import { toCents } from '@/common/money'
import type { Id } from '@/config/request'
import type { Events } from '@/kit/events'
import type { Numeric } from '../api'
import type { ServiceGroup, SkuRow, UsageRule } from '../handover'
import type { PictureKeys } from './api'

/** The fields that go to the host, under an online goods' names. A store's body is made from some of them. */
export interface GoodsItem {
  g_title: string
  category_id: Id
  g_keywords: string
  g_price: string
  g_member_discount: string
  g_goods_num: string
  g_virtual_sales: boolean
  g_index_is_show: boolean
  g_distribution: string
  g_template_id: Id
  g_spec_id_arr: Id[]
  sku: SkuRow[]
  sku_goods_img: PictureKeys
  gd_description: string
  img_key: PictureKeys
  g_interests_protection: Numeric[]
}

/** All that the editor holds, apart from the pictures. */
export interface Draft {
  item: GoodsItem
  /** The category's name, where the record or the picker gave one. */
  category: string

  // A store's rows. `detail` and `rules` are the texts that sum up the two lists.
  sg_service_detail: ServiceGroup[]
  detail: string
  sg_service_rule: UsageRule[]
  rules: string
  remark: string

  // An online shop's rows. `parameter` is the text that sums up the list.
  g_template_text: string
  parameterArr: Events['parameter']['parameter']
  parameter: string
  /** The switch "多规格". */
  hasSpecs: boolean
  /** The goods came with SKUs, so that the switch is hidden. */
  hasSku: boolean
  /** The names chosen in the last pass through the older SKU flow. */
  specName: Partial<Events['spectitle']>
}

export const blankItem = (): GoodsItem => ({
  g_title: '',
  category_id: '',
  g_keywords: '',
  g_price: '',
  g_member_discount: '',
  g_goods_num: '',
  g_virtual_sales: true,
  g_index_is_show: true,
  g_distribution: '',
  g_template_id: '',
  g_spec_id_arr: [],
  sku: [],
  sku_goods_img: {},
  gd_description: '',
  img_key: {},
  g_interests_protection: [],
})

export const blankDraft = (): Draft => ({
  item: blankItem(),
  category: '',
  sg_service_detail: [],
  detail: '',
  sg_service_rule: [],
  rules: '',
  remark: '',
  g_template_text: '',
  parameterArr: [],
  parameter: '',
  hasSpecs: false,
  hasSku: false,
  specName: {},
})

/** Turning "多规格" either way drops the SKUs that were set. */
export function switchSpecs(draft: Draft, isOn: boolean) {
  Object.assign(draft, { hasSpecs: isOn, specName: {} })
  Object.assign(draft.item, { sku: [], sku_goods_img: {}, g_spec_id_arr: [] })
}

/** What is empty or no number is left to the host. With specs the two fields are hidden and don't count. */
export function isMemberPriceTooHigh({ hasSpecs, item: { g_price, g_member_discount } }: Draft) {
  const isAmount = (text: string) => text !== '' && Number.isFinite(Number(text))
  return !hasSpecs && [g_price, g_member_discount].every(isAmount) && toCents(g_member_discount) > toCents(g_price)
}
