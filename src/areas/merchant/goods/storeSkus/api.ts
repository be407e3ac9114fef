import type { Id } from '@/config/request'
import type { SpecName } from '../api'
import type { SpecTitles } from '../handover'

declare module '@/config/request' {
  interface BusinessApi {
    /** GET, for the builder. */
    'goods/specificationsListNew': { reply: SpecName[] }
    /** GET, for the older flow. */
    'goods/specificationsList': { reply: SpecName[] }
    /** The JSON text of a list of `SpecValue`. */
    'goods/specificationsValListNew': { send: { attr_id: Id }; reply: string }
    /** The same text, under the id that was sent. */
    'goods/specificationsValList': { send: { attr_id: Id }; reply: Record<string, string> }
    /** Gives the value's id. */
    'goods/specificationsValAdd': { send: { attr_id: Id; attr_value: string }; reply: Id }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    /** `specName`: the JSON text of the last `spectitle` event, or of `{}`. */
    'pages/business/goodsManage/SpecificationsName': { query: { specName: string } }
    'pages/business/goodsManage/Specifications': { query: Record<keyof SpecTitles, Id> }
    /** `index` is the row that gets the value. */
    'pages/business/goodsManage/addSpecifications': { query: { spcname_id: Id; index: number } }
    /** `id` is the second spec; `attr_name` and `spcname_id` are the text and the id of the row's first value. */
    'pages/business/goodsManage/addSpecificationsValue': {
      query: { id: Id; index: number; attr_name: string; spcname_id: Id }
    }
  }
}
