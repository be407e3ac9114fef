import type { ListReply } from '@/common/data/list'
import { formatDateTime, numFormat } from '@/common/imTools'
import { request } from '@/config/request'
import type { ListedBook } from './api'

export interface BookList<Row extends ListedBook> {
  ask: (page: number) => Promise<ListReply<Row>>
  /** The two lines under a book's name. Left out: the books stand as cards, as on the shelf. */
  lines?: (book: Row) => [string, string]
}
const bookList = <Row extends ListedBook>(list: BookList<Row>) => list

export const bookLists = {
  reading: bookList({
    ask: page => request('book/readIndex', { page }),
    lines: book => [`读到${book.progress_percent}%`, `${formatDateTime(book.start_read_at, 'ym')}开始阅读`],
  }),
  collect: bookList({ ask: page => request('book/collectIndex', { page }) }),
  tiyan: bookList({
    ask: page => request('book/montnCardBookIndex', { page }),
    lines: book => [`读到${book.progress_percent}%`, `${book.month_card_remain_day}天后到期`],
  }),
  cmt: bookList({
    ask: page => request('book/commentBookIndex', { page }),
    lines: ({ comment_count, progress_percent, total_time_text }) => [
      `${comment_count}条书评`,
      progress_percent >= 100 ? `已读完·${total_time_text}` : `在读·${progress_percent}%`,
    ],
  }),
}

/** 12000 → "1.2万人正在阅读" */
export const readersText = (count: number) => `${numFormat(count)}${count >= 10_000 ? '万' : ''}人正在阅读`
