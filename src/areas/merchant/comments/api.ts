import type { Id } from '@/config/request'
import type { CountedPage, ShopId } from '../api'

declare module '@/config/request' {
  interface BusinessApi {
    'comments/commentsList': { send: CommentFilter; reply: CountedPage<OnlineComment> }
    /** The first of the list is the comment. */
    'comments/commentsDetails': { send: { id: Id }; reply: OnlineComment[] | null }
    'comments/businessReply': { send: { id: Id; reply: string } }
    /** Code 0 is a success too. */
    'comments/businessReport': { send: { id: Id } }

    'store_comments/commentsList': { send: CommentFilter; reply: CountedPage<StoreComment> }
    'store_comments/commentsDetails': { send: { id: Id }; reply: StoreComment[] | null }
    'store_comments/businessReply': { send: { id: Id; reply: string } }
    'store_comments/businessReport': { send: { id: Id } }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    'pages/business/storeManagement/discussDetail': { query: { id: Id } }
  }
}

export interface CommentFilter {
  shop_id: ShopId
  page: number
}

export interface OnlineComment {
  id: Id
  user: { nickname: string } | null
  goods: { g_title: string } | null
  goods_star: Id
  content?: string
  /** Full addresses, joined by ",". */
  evaluate_images?: string | null
  reply?: string | null
}

export interface StoreComment {
  sge_id: Id
  user: { nickname: string } | null
  sge_goods_name: string
  sge_goods_star: Id
  sge_content?: string
  sge_evaluate_images?: string | null
  sge_reply?: string | null
}
