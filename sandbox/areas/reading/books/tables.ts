/*
 * Holds what ties users to books: readings, collected books, bookmarks and the two kinds of card.
 * Rows store plain user and book ids, and the linking predicate finds the row for a pair. The card
 * functions compare expiry times with the clock on every call, so a card lapses without its row
 * being changed.
 */
import type { Person } from '../../../core/people'
import { table } from '../../../core/tables'
import { day, minute } from '../../../core/time'
import type { StoredBook } from './catalogue'

interface UserBook {
  id: number
  user: number
  book: number
}
export interface Reading extends UserBook {
  chapter: number
  startedAt: number
  readAt: number
  /** In ms. */
  timeSpent: number
}

export const readings = table<Reading>('book readings', () =>
  [
    { book: 2, chapter: 2012, days: 40, minutes: 96 },
    { book: 11, chapter: 11_005, days: 12, minutes: 35 },
    { book: 13, chapter: 13_003, days: 75, minutes: 22 },
  ].map(({ book, chapter, days, minutes }, index) => ({
    id: index + 1,
    user: 1,
    book,
    chapter,
    startedAt: Date.now() - days * day,
    readAt: Date.now() - (index + 1) * day,
    timeSpent: minutes * minute,
  })),
)

export const collectedBooks = table<UserBook>('collected books', () =>
  [2, 5, 11].map((book, index) => ({ id: index + 1, user: 1, book })),
)

export const bookmarks = table<UserBook & { chapter: number; title: string }>('bookmarks', () => [
  { id: 1, user: 1, book: 2, chapter: 2006, title: '桃之夭夭，灼灼其华。之子于归，宜其室家。' },
])

export const monthCards = table<UserBook & { until: number }>('month cards', () => [
  { id: 1, user: 1, book: 11, until: Date.now() + 18 * day },
])

/**
 * The id is the holder's own user id, not a running number, so a person has one card row.
 */
interface YearCard {
  /** The holder. */
  id: number
  until: number
  claim?: { book: number; name: string; phone: string; areas: number[]; street: string }
}
export const yearCards = table<YearCard>('year cards', () => [{ id: 3, until: Date.now() + 300 * day }])

/** Matches the rows that tie this user to this book. A guest has none. */
export const linking = (user: Person | undefined, book: StoredBook) => (row: UserBook) =>
  row.user === user?.id && row.book === book.id

/**
 * The last matching row counts, so a later card takes precedence over an earlier one. Part days
 * round up: one hour left gives 1, and an expired or absent card gives 0.
 */
export function monthCardDays(user: Person | undefined, book: StoredBook) {
  const until = monthCards.all.findLast(linking(user, book))?.until ?? 0
  return Math.max(0, Math.ceil((until - Date.now()) / day))
}

export const yearCardOf = (user: Person | undefined) =>
  yearCards.find(({ id, until }) => id === user?.id && until > Date.now())

/**
 * A year card opens every book, a month card only the one in its row.
 */
export const hasCard = (user: Person | undefined, book: StoredBook) =>
  !!yearCardOf(user) || monthCardDays(user, book) > 0
