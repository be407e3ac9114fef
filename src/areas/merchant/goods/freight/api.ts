import type { Id } from '@/config/request'
import type { ShopId } from '../../api'
import type { Numeric } from '../api'

declare module '@/config/request' {
  interface BusinessApi {
    'freight_template/tdlList': { send: { shop_id: ShopId }; reply: FreightTemplate[] }
    /** JSON, with the lists as arrays. */
    'freight_template/add': {
      send: TemplateHead & { region_json_two: FreightEntry[]; region_json_three: FreightEntry[] }
    }
    /** JSON or a form, with the lists as JSON texts. */
    'freight_template/update': {
      send: TemplateHead & { ft_id: Id; region_json_two: string; region_json_three: string }
    }
    'freight_template/del': { send: { ft_id: Id; shop_id: ShopId } }
    'goods/editFreight': { send: { goods_id: Id; g_template_id: Id } }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/business/manageGoods/freight': { query: { shopId: ShopId } }
    'pages/business/manageGoods/freightEdit': { query: { shopId: ShopId; fid: Id } }
    /** `g_id`: the goods that gets the tapped template, or the text "g_id" to choose one for an editor. */
    'pages/business/storeManagement/freightTemplate': { query: { g_id?: Id } }
    'pages/business/storeManagement/editFreightTemplate': {
      query: { title: '添加' | '修改'; ft_id?: Id; ft_title?: string }
    }
  }
}

interface TemplateHead {
  shop_id: ShopId
  ft_title: string
  /** From the older editor: 1 if every province is free, else the states in use, such as "2,3". */
  ftr_region_status?: 1 | string
}

/** The first fee covers `ftr_start_piece` pieces; every further `ftr_add_n` cost `ftr_add_n_price`. */
export type Fees = Record<'ftr_start_piece' | 'ftr_freight' | 'ftr_add_n' | 'ftr_add_n_price', Numeric>

/** A province that is paid (with its fees) or not delivered to (with the reason). */
export interface FreightEntry extends Partial<Fees> {
  ftr_province_id: Id
  ftr_province_name: string
  ftr_no_distribution?: string
  ftr_region_status?: Numeric
  ftr_id?: Id
  ft_id?: Id
  ft_title?: string
  ftr_create_time?: Numeric
}

/** "2": paid; "3": not delivered. Every other province is free. Without any entry the host may send `[]`. */
export type FreightRegions = { 2?: FreightEntry[]; 3?: FreightEntry[] } | []

export interface FreightTemplate {
  ft_id: Id
  ft_title: string
  freight_template_region: FreightRegions
}
