// What the goods editors and their sub-pages hand each other. An opener listens from its setup until it closes.
import type { Id } from '@/config/request'
import type { GoodsDetails, GoodsStatus, Numeric, SpecName, SpecPair, SpecValue, StoredSku } from './api'
import type { GoodsCategory, SpecRow } from './editor/api'
import type { FreightRegions, FreightTemplate } from './freight/api'

declare module '@/kit/events' {
  interface UpdatePayloads {
    freightChoice: { g_template_id: Id; ft_title: string }
  }
  interface Events {
    /** The online editor has saved: the status under which the list finds the goods. */
    goodsEdit: GoodsStatus
    goodsCate: GoodsCategory
    goodsFreight: FreightTemplate
    goodsSpecs: { spec_str: string; spec_list: SpecRow[] }
    /** The description: its HTML for the online editor, with the uploaded pictures' keys for the store editor. */
    gd_content: string | { html: string; img_key: string[] }

    parameter: { parameter: { title: string; content: string }[] }
    power: { power: number[] }
    infodetail: { item: ServiceGroup; idx: number }
    specIdArr: { specIdArr: Id[] }
    /** `before`: what the builder began with. */
    submitSku: { submitSku: SkuRow[]; before?: SkuRow[] }
    /** The key of each SKU's new picture, in the rows' order; empty for a row without one. */
    goods_img: string[]
    spectitle: { spectitle: SpecTitles }
  }
}

declare module '@/kit/storage' {
  interface Stored {
    /* From the online editor to its sub-pages */
    addGoodsInfo: string
    addGoodsSpecsList: SpecRow[]
    addGoodsSpecsStr: string

    /* From a freight list to its editor */
    /** Empty for a new template. */
    freightInfo: FreightTemplate | ''
    editInfos: FreightRegions

    /* From the sub-pages to the store editor */
    keyword: string
    remarkes: string
    userRules: UsageRule[]
    service_detail: ServiceGroup[]

    /* From the store editor or the store list to the SKU pages */
    isGoodsEdit: boolean
    hasSku: boolean
    inventory: Inventory

    /* The SKU builder's state */
    specList: SkuRow[]
    specMainList: SpecName[]
    specOneList1: SpecValue[]
    specOneList2: SpecValue[]

    /* Between the steps of the older SKU flow */
    invents: Inventory
    specont: { item: PairRow; idx: number }
    getattrvalue: { item: { attr_id: Id; attr: SpecValue[] }; arr: SpecPair[]; idx: number }
    goods_sku: StoredSku[]
    specifications: SpecPair[]
    /** `img_key`: the key of the row's uploaded picture. */
    sku: (SkuRow & { img_key?: string })[]
    arrShow: PairRow[]
    arrSku: SkuRow[]
  }
}

/** A SKU as the store editor holds and saves it. */
export interface SkuRow {
  gav_id: Id[]
  g_price: Numeric
  g_goods_num: Numeric
  gs_sku_thumb: string
  sku_member_discount: Numeric
  sku_title: string
  /** The key of a picture that the builder has uploaded. */
  sku_goods_img?: string
}

export interface Inventory {
  /** 1: the list opens the stock editor; 2: the editor has loaded the goods. */
  inventory: 1 | 2
  detail: GoodsDetails
}

export interface SpecTitles {
  spcname: string
  spcnameval: string
  spcname_id: Id
  spcnameval_id: Id
}

/** A value of the first spec, with the texts of its chosen second values run together. */
export interface PairRow {
  id?: Id
  attr_name: string
  attr_value: string
}

export interface UsageRule {
  brand_name: string
  brand_val: string
}

export interface ServiceGroup {
  class_name: string
  attribute: { name: string; num: string; price: string }[]
}
