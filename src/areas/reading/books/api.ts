import type { Toggled } from '@/common/data/toggle'
import type { Id, PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'book/home': { reply: ReadingSummary }
    'book/index': { send: { page: number; list_rows?: number }; reply: PageOf<ShelfBook> }
    'book/readIndex': BookList<ShelfBook & { progress_percent: number; start_read_at: string }>
    'book/collectIndex': BookList<ShelfBook>
    'book/montnCardBookIndex': BookList<ListedBook & { progress_percent: number; month_card_remain_day: number }>
    'book/commentBookIndex': BookList<
      ListedBook & { comment_count: number; progress_percent: number; total_time_text: string }
    >

    'book/detail': { send: { id: Id }; reply: Book }
    'book/collectUpdate': { send: { id: Id }; reply: Pick<Book, 'is_collect'> }
    'book/sectionIndex': { send: { page: number; book_id: Id }; reply: PageOf<ChapterRow> }
    /** Refuses with 4001 where a card is needed, and with 4000 where the book is only lent in print. */
    'book/sectionDetail': { send: { id: Id }; reply: Chapter }
    'book/readUpdate': { send: { section_id: Id } }
    'book/tagIndex': { send: { page: number; book_id: Id }; reply: PageOf<Bookmark> }
    'book/tagAdd': { send: { section_id: Id; title: string } }
    'book/tagDel': { send: { id: Id } }

    /** For WeChat Pay and Alipay the reply is the provider's order string. */
    'book/monthCardPay': { send: CardPayment & { book_id: Id }; reply: string | null }
    'book/yearCardPay': { send: CardPayment; reply: string | null }
    'book/postAddress': {
      send: { book_id: Id; receive_name: string; receive_tel: string; receive_area_ids: Id[]; reveive_address: string }
    }
    'book/giveChengdou': { send: { type_key: RewardKind; type_val: Id; amount: string; pay_password: string } }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/book/index': { query: { type?: 1 | 2 | 3 } }
    /** Without a `cid` the book opens on its cover, which `data` draws at once. */
    'pages/book/read': { query: { id: Id; cid?: Id }; data: Pick<Book, 'name' | 'thumb'> }
    'pages/book/comment': { query: { id: Id } }
    /** `cid` is the review, which the list has stored under `bookComment`. */
    'pages/book/commentDetail': { query: { bid: Id; cid: Id } }
  }
}

declare module '@/kit/events' {
  interface Events {
    bookCollected: Toggled
  }
}

type BookList<Row> = { send: { page: number }; reply: PageOf<Row> }

export interface ListedBook {
  id: Id
  name: string
  thumb: string
  /** The chapter that the user read last; 0: none. */
  read_section_id: Id
}

export interface ShelfBook extends ListedBook {
  /** The plate behind the cover. */
  bg_color: string
  reading_user_count: number
  month_card_remain_day: number
}

export interface Book {
  name: string
  thumb: string
  intro: string
  author: string
  section_count: number
  is_collect: number
  /** In yuan; 0: the card is free. */
  month_card_amount: string | number
}

export interface ChapterRow {
  id: Id
  title: string
}

export interface Chapter extends ChapterRow {
  /** HTML. */
  content: string | null
  comment_count: number
  like_count: number
}

export interface Bookmark {
  id: Id
  section_id: Id
  title: string
}

export interface ReadingSummary {
  reading_book_count: number
  collect_book_count: number
  comment_book_count: number
  month_card_book_count: number
  read_time_text: string
  year_card: {
    is_buy: number
    year_card_amount: string
    end_time_text: string
    /** `receive_book_id` is 0 until the holder has claimed the free printed book. */
    extend?: { end_at: string; receive_book_id: Id } | null
  }
}

export interface CardPayment {
  pay_amount: string
  pay_type: string
  pay_source: 'app'
  pay_password: string
}

export type RewardKind = 'section_comment' | 'book_comment'
