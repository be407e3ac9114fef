import type { Id } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'order_operate/addEvaluate': { send: { order_id?: Id; is_under?: Id }; reply: LineToEvaluate[] | null }
    /** Sent as JSON. */
    'order_operate/commentStore': { send: { goods_comments: GoodsComment[]; order_id: number } }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    'pages/template/AftersalesService/discuss': { query: { order_id: Id; is_under: Id } }
  }
}

export interface LineToEvaluate {
  goods_id: number
  /** The stars can be changed only while `goods_star` is 0. */
  goods: { thumb: string; title: string; goods_star: Id }
  attr_choose: string
}
export interface GoodsComment {
  goods_id: number
  /** From 1 to 5. */
  star: number
  content: string
  /** Full addresses. */
  images: string[]
}
