/*
 * Serves the book reader: book details, chapter list and text, collecting, reading progress and
 * bookmarks. Chapter text, progress reports and new bookmarks pass through one access check, so a
 * chapter that can't be read can't be tracked or marked either. Some handlers take a visitor who
 * may not be signed in, while those that change a user's own lists take a user.
 */
import { pageOf, type Handlers } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { picture, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { minute } from '../../../core/time'
import { commentsOn, likesOf } from '../comments/tables'
import { coverPath, findBook } from './catalogue'
import { chaptersOf, findChapter, htmlOf } from './chapters'
import { bookmarks, collectedBooks, hasCard, linking, readings } from './tables'

function readableChapter(id: string, user: Person | undefined) {
  const chapter = findChapter(id)
  const { number, book } = chapter
  // The online limit comes before the card check, because a card doesn't lift it: chapter 3 of a
  // book with two online chapters is refused with 4000 even to a card holder. Chapter 6 of a book
  // with five free ones gives 4001 without a card and opens with one.
  if (number > book.onlineChapters) refuse('后续内容请线下借阅', 4000)
  if (number > book.freeChapters && !hasCard(user, book)) refuse('请购买月读卡', 4001)
  return chapter
}

/** A longer pause between two reports isn't counted as reading. */
const longestPause = 10 * minute

export const readerActions = {
  'book/detail': ({ id }, { visitor, origin }) => {
    const book = findBook(id)
    return {
      name: book.name,
      thumb: picture(coverPath(book), origin),
      intro: book.intro,
      author: book.author,
      section_count: chaptersOf(book).length,
      is_collect: collectedBooks.find(linking(visitor, book)) ? 1 : 0,
      month_card_amount: yuan(book.price),
    }
  },
  'book/collectUpdate': ({ id }, { user }) => {
    const book = findBook(id)
    // One call toggles. The answer is the new state, hence the reverse of what was found.
    const kept = collectedBooks.find(linking(user, book))
    if (kept) collectedBooks.remove(kept)
    else collectedBooks.add({ user: user.id, book: book.id })
    return { is_collect: kept ? 0 : 1 }
  },
  'book/sectionIndex': ({ page, book_id }) =>
    pageOf(
      chaptersOf(findBook(book_id)).map(({ id, title }) => ({ id, title })),
      page,
      50,
    ),
  'book/sectionDetail': ({ id }, { visitor, origin }) => {
    const chapter = readableChapter(id, visitor)
    return {
      id: chapter.id,
      title: chapter.title,
      content: htmlOf(chapter, origin),
      comment_count: commentsOn('section', id).length,
      like_count: likesOf('section', id).length,
    }
  },
  'book/readUpdate': ({ section_id }, { visitor }) => {
    const { id: chapter, book } = readableChapter(section_id, visitor)
    // Visitors who aren't signed in pass the access check like others, but no progress is kept for
    // them.
    if (!visitor) return null
    const now = Date.now()
    // The first report creates the row with readAt equal to now, so the step below adds 0 for it.
    const reading =
      readings.find(linking(visitor, book)) ??
      readings.add({ user: visitor.id, book: book.id, chapter, startedAt: now, readAt: now, timeSpent: 0 })
    // The time must be added before readAt moves on. Reports at minutes 0, 4, 20 and 23 count 4,
    // then nothing for the gap of 16, then 3: 7 minutes in all.
    if (now - reading.readAt < longestPause) reading.timeSpent += now - reading.readAt
    Object.assign(reading, { chapter, readAt: now })
    return null
  },
  'book/tagIndex': ({ page, book_id }, { visitor }) => {
    // Reversed, so that the rows nearest the end of the table come first.
    const own = bookmarks.filter(linking(visitor, findBook(book_id))).toReversed()
    return pageOf(
      own.map(({ id, chapter, title }) => ({ id, section_id: chapter, title })),
      page,
    )
  },
  'book/tagAdd': ({ section_id, title }, { user }) => {
    const { id: chapter, book } = readableChapter(section_id, user)
    // A user has at most one bookmark per chapter, whatever its title.
    if (bookmarks.find(row => row.user === user.id && row.chapter === chapter)) refuse('本章已有书签')
    bookmarks.add({ user: user.id, book: book.id, chapter, title })
    return null
  },
  'book/tagDel': ({ id }, { user }) => {
    // The owner is matched along with the id, so another user's bookmark is answered as one that
    // doesn't exist.
    bookmarks.remove(bookmarks.find(row => row.id === Number(id) && row.user === user.id) ?? refuse('书签不存在'))
    return null
  },
} satisfies Partial<Handlers>
