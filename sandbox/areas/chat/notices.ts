/*
 * Keeps two system notices for each person and answers the home request with the number of unread
 * ones. The stored times are text, and an empty read time is what counts as unread.
 */
import type { Handlers } from '../../core/handlers'
import { homeNotices } from '../mall/home'
import { table } from '../../core/tables'
import { people } from '../../core/people'

interface Notice {
  id: number
  user: number
  title: string
  content: string
  created_at: string
  /** Empty while unread. */
  read_at: string
}

/**
 * Shifts the time by eight hours before it is written as UTC, so the text shows the clock of
 * UTC+8.
 */
const at = (daysAgo: number) =>
  new Date(Date.now() - daysAgo * 86_400_000 + 8 * 3_600_000).toISOString().slice(0, 19).replace('T', ' ')

/** System notices for each user. */
export const notices = table<Notice>('notices', () =>
  people.all.flatMap(({ id: user }) => [
    {
      id: user * 2,
      user,
      title: '欢迎',
      content: '欢迎来到澄岫视界，完善资料可领取新人积分',
      created_at: at(30),
      read_at: at(29),
    },
    {
      id: user * 2 + 1,
      user,
      title: '社群活动',
      content: '您关注的活动本周六开始报名',
      created_at: at(1),
      read_at: '',
    },
  ]),
)

export const noticeActions = {
  'notify/home': (_, { user }) => ({
    unread_count: notices.filter(notice => notice.user === user.id && !notice.read_at).length,
    ...homeNotices(user.id),
  }),
} satisfies Partial<Handlers>
