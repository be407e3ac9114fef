import type { KeptExport } from '@/common/media/spreadsheet'
import type { Id, PageOf } from '@/config/request'

/** Degrees and distances come as numbers or as texts. */
type Numeric = string | number

export interface Around {
  lat: Numeric
  lng: Numeric
}

/** A row of the query tool or of the merchants' directory. It has no id. */
export interface FoundShop extends Around {
  title: string
  /** Several numbers are joined by ";". Empty: none. */
  tel: string | null
  address: string
  /** In metres. */
  distance: Numeric
}
export interface RadiusOption {
  name: string
  value: Numeric
}
export interface MerchantCategory {
  id: Id
  name: string
}

export interface ReportProduct {
  goods_id: Id
  goods_name: string
}
/** What a report is about: one product in one district. In a filter, an empty field stands for all. */
export interface ReportSubject {
  province_id: Id
  city_id: Id
  district_id: Id
  goods_id: Id
}
export interface ReportFields extends ReportSubject {
  /** The shop's name. */
  name: string
  /** In yuan. */
  contract_price: string
  /** HTML. */
  contract_plan: string
  report_name: string
  tel: string
}
export interface AreaReport extends ReportFields {
  province_name: string
  city_name: string
  district_name: string
  goods_name: string
  /** The reviewer's reason. */
  audit_remark: string | null
}
export interface ReportSummary {
  area_name: string
  name: string
  goods_name: string
}
export interface OwnReport extends ReportSummary {
  id: Id
  /** 1 in review, 2 passed, 3 rejected. */
  audit_status: number
}

declare module '@/config/request' {
  interface Api {
    /** A category's name is the keyword to search for. */
    'search_tool/catelist': { reply: { name: string }[] }
    'search_tool/searchConf': { reply: { distance_list: RadiusOption[] } }
    'search_tool/index': { send: Around & { keyword: string; page: number; radius: Numeric }; reply: PageOf<FoundShop> }
    /** Sent as JSON. */
    'search_tool/exportExcel': {
      send: { data: { title: string; address: string; tel: string }[] }
      reply: { download_url: string }
    }

    /** An empty page is the end. */
    'base_shop/catelist': { send: { page: number }; reply: MerchantCategory[] }
    'base_shop/index': { send: Around & { cate_id?: Id; keyword?: string; page: number }; reply: PageOf<FoundShop> }

    'area_up/goodsIndex': { reply: { data: ReportProduct[] } }
    /** `is_up` 1: the district has an area shop for this product already. */
    'area_up/goodsCheck': { send: ReportSubject; reply: { is_up: number } }
    'area_up/index': {
      send: ReportSubject & { page: number }
      reply: PageOf<ReportSummary & Pick<ReportFields, 'report_name' | 'tel'>>
    }
    'area_up/unitIndex': { send: { page: number }; reply: PageOf<OwnReport> }
    'area_up/unitShow': { send: { id: Id }; reply: AreaReport }
    'area_up/unitStore': { send: ReportFields & { attachment: '' } }
    'area_up/unitUpdate': { send: ReportFields & { id: Id; attachment: '' } }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/around/search': { query: Around }
    'pages/around/stationSearch': { query: Around }
    /** With `id` it corrects a rejected report. */
    'pages/tools/report/add': { query: { id?: Id } }
    'pages/tools/report/detail': { query: { id: Id } }
  }
}

declare module '@/kit/storage' {
  interface Stored {
    categoryExcel: KeptExport[]
    /** The recipients that the query tool hands to the group SMS page. */
    sendMsgUsers: string[]
    aroundSearchHistory: string[]
    stationSearchHistory: string[]
  }
}
