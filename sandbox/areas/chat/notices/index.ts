/*
 * Answers the notice requests of the signed-in user: the home summary, the category list, one page
 * of notices, one notice in full, and deletion. Reads go through one sorted, per-user selection,
 * and single notices through an ownership check. Opening a notice marks it as read, which lowers
 * the unread counts and stops its popup.
 */
import type { NoticeText } from '@/areas/chat/notices/api'
import { pageOf, type Handlers } from '../../../core/handlers'
import { picture, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { dateTime, unixTime } from '../../../core/time'
import { categories, notices, waitingContracts, type NoticeRecord } from './table'

/** Newest first. */
const noticesOf = (user: Person, category?: string) =>
  notices
    .filter(notice => notice.user === user.id && (!category || notice.category === category))
    .sort((a, b) => b.at - a.at)

/**
 * The id arrives as text, so both sides are compared as strings. A notice of another user is
 * refused just like a missing one.
 */
const ownNotice = (user: Person, id: string) =>
  notices.find(notice => notice.user === user.id && String(notice.id) === id) ?? refuse('消息不存在')

const textOf = ({ content, at }: NoticeRecord): NoticeText => ({ content, created_at: dateTime(at) })

/**
 * Expects rows sorted newest first, because the first one is shown as the latest. Without rows the
 * latest is null.
 */
const summaryOf = (rows: NoticeRecord[]) => ({
  unread_count: rows.filter(({ readAt }) => !readAt).length,
  last_notify: rows[0] ? textOf(rows[0]) : null,
})

export const noticeActions = {
  'notify/home': (_, { user }) => {
    const own = noticesOf(user)
    // The rows are newest first, so this is the latest unread popup.
    const popup = own.find(({ isPopup, readAt }) => isPopup && !readAt)
    const contract = waitingContracts.find(row => row.user === user.id)
    return {
      ...summaryOf(own),
      partner_contract: contract
        ? { contract_id: contract.id, ts: unixTime(contract.sharedAt), fill_id: contract.fillId }
        : null,
      last_popup: popup ? { id: popup.id, source: popup.source, content: popup.content } : null,
      activity_survey: user.id === 5 ? { survey_id: 12 } : null,
    }
  },
  'notify/cateList': (_, { user, origin }) => ({
    list: Object.entries(categories).map(([key, { title, icon }]) => ({
      key,
      title,
      icon: picture(`pic/${icon}.png`, origin),
      ...summaryOf(noticesOf(user, key)),
    })),
  }),
  'notify/index': ({ page, cate_key }, { user }) =>
    pageOf(
      noticesOf(user, cate_key).map(notice => {
        const { id, title, source, source_id, readAt } = notice
        return { id, title, source, source_id, read_at: dateTime(readAt), ...textOf(notice) }
      }),
      page,
    ),
  'notify/detail': ({ id }, { user }) => {
    const notice = ownNotice(user, id)
    // Keeps the time of the first reading when the notice is opened again.
    notice.readAt ??= Date.now()
    return textOf(notice)
  },
  'notify/del': ({ id }, { user }) => {
    notices.remove(ownNotice(user, id))
    return null
  },
} satisfies Partial<Handlers>
