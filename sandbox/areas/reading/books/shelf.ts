/*
 * Answers the requests for book lists and for the reading home page. Each of the four personal
 * lists is a function from a user to books; a page is cut from its result first, and only the
 * books on that page become rows, so the lookups in the reading, card and comment tables run for
 * those books alone. The home page calls the same four functions and uses only their lengths,
 * which keeps its counts in step with the lists.
 */
import { pageOf, type Context, type Handlers } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { picture, type Person } from '../../../core/people'
import { sum } from '../../../core/rows'
import { dateTime, minute } from '../../../core/time'
import { comments } from '../comments/tables'
import { yearCardPrice } from './cards'
import { books, coverPath, findBook, type StoredBook } from './catalogue'
import { chaptersOf, findChapter } from './chapters'
import { collectedBooks, linking, monthCardDays, readings, yearCardOf } from './tables'

/**
 * Drops the seconds and shows hours only from 60 minutes up: 96 minutes gives 1小时36分钟, 35 gives
 * 35分钟, and zero gives 0分钟.
 */
function timeText(ms: number) {
  const minutes = Math.floor(ms / minute)
  return `${minutes >= 60 ? `${Math.floor(minutes / 60)}小时` : ''}${minutes % 60}分钟`
}

/**
 * Replies carry a parent and are left out, so only a user's opening comments count as reviews. A
 * guest's id is undefined, which equals no stored user.
 */
const reviewsBy = (user: Person | undefined, book: StoredBook) =>
  comments.filter(row => row.kind === 'book' && row.subject === book.id && row.user === user?.id && !row.parent)
/**
 * The last read comes first. With the seeds that is book 2, then 11, then 13.
 */
const readingsOf = (user: Person | undefined) =>
  readings.filter(row => row.user === user?.id).toSorted((a, b) => b.readAt - a.readAt)

/** The user's four lists. */
const lists = {
  reading: user => readingsOf(user).map(({ book }) => findBook(book)),
  collected: user => books.filter(book => collectedBooks.find(linking(user, book))),
  reviewed: user => books.filter(book => reviewsBy(user, book).length),
  onTrial: user => books.filter(book => monthCardDays(user, book) > 0),
} satisfies Record<string, (user: Person | undefined) => StoredBook[]>

/** Has the fields of every list. */
function rowOf(book: StoredBook, { visitor, origin }: Context) {
  const reading = readings.find(linking(visitor, book))
  // A fraction from the place of the last read chapter, floored to a percentage below: chapter
  // number 5 of 8 gives 0.625, shown as 62. A book without a reading stays at 0.
  const progress = reading ? findChapter(reading.chapter).number / chaptersOf(book).length : 0
  // Ids that divide by 7 get an empty colour, so the client also meets a book without one. The
  // reader count is the book's own figure plus its rows in the readings table.
  return {
    id: book.id,
    name: book.name,
    thumb: picture(coverPath(book), origin),
    bg_color: book.id % 7 ? `hsl(${book.hue} 32% 88%)` : '',
    reading_user_count: book.readers + readings.filter(row => row.book === book.id).length,
    month_card_remain_day: monthCardDays(visitor, book),
    read_section_id: reading?.chapter ?? 0,
    progress_percent: Math.floor(progress * 100),
    start_read_at: dateTime(reading?.startedAt),
    total_time_text: timeText(reading?.timeSpent ?? 0),
    comment_count: reviewsBy(visitor, book).length,
  }
}

function pageOfBooks(all: StoredBook[], page: string, context: Context, size?: number) {
  const found = pageOf(all, page, size)
  return { ...found, data: found.data.map(book => rowOf(book, context)) }
}
const userList =
  (name: keyof typeof lists) =>
  ({ page }: { page: string }, context: Context) =>
    pageOfBooks(lists[name](context.user), page, context)

/**
 * An absent or non-numeric list_rows turns into NaN and an empty one into 0; both become
 * undefined, which leaves the page size to pageOf.
 */
export const shelfActions = {
  'book/index': ({ page, list_rows }, context) => pageOfBooks(books, page, context, Number(list_rows) || undefined),
  'book/readIndex': userList('reading'),
  'book/collectIndex': userList('collected'),
  'book/commentBookIndex': userList('reviewed'),
  'book/montnCardBookIndex': userList('onTrial'),
  'book/home': (_, { visitor }) => {
    // An expired card is not returned, so its holder sees the same offer text and null extend as
    // someone who never bought one.
    const card = yearCardOf(visitor)
    const end_at = dateTime(card?.until)
    return {
      reading_book_count: lists.reading(visitor).length,
      collect_book_count: lists.collected(visitor).length,
      comment_book_count: lists.reviewed(visitor).length,
      month_card_book_count: lists.onTrial(visitor).length,
      read_time_text: timeText(sum(readingsOf(visitor), ({ timeSpent }) => timeSpent)),
      year_card: {
        is_buy: card ? 1 : 0,
        year_card_amount: yuan(yearCardPrice),
        end_time_text: card ? `${end_at.slice(0, 10)}到期` : '开通年卡，畅读全部书籍',
        extend: card ? { end_at, receive_book_id: card.claim?.book ?? 0 } : null,
      },
    }
  },
} satisfies Partial<Handlers>
