import type { ListReply } from '@/common/data/list'
import { request } from '@/config/request'
import type { ActivityRow, BaseRow, CampRow, ListFields } from '../api'
import type { SignUpSource } from '../signUp/signedUp'
import { isSignedUp } from '../status'
import { linesOf, openTime } from '../texts'

/** What differs between the lists and searches of activities and of camps. */
export interface ListKind<Row extends BaseRow> {
  ask: (fields: ListFields) => Promise<ListReply<Row>>
  source: SignUpSource
  detailRoute: 'pages/report/detail' | 'pages/train/detail'
  /** Coming back from a detail doesn't read the list again. */
  staysOnReturn?: boolean
  describe: (row: Row) => RowTexts
}
export interface RowTexts {
  subtitle: string | null
  time: string
  label: string | undefined
  /** The row leads to the user's sign-ups too. */
  hasSignUps?: boolean
}

export const openLabel = '立即报名'
const endedLabel = '报名已结束'

export const activityList = (cate_id: string): ListKind<ActivityRow> => ({
  ask: fields => request('activity/index', { ...fields, cate_id }),
  source: 'report',
  detailRoute: 'pages/report/detail',
  describe: row => ({
    subtitle: linesOf(row.sub_name).join(''),
    time: openTime(row),
    label: { 1: openLabel, 3: endedLabel }[row.sign_status],
    hasSignUps: isSignedUp(row),
  }),
})

export const campList: ListKind<CampRow> = {
  ask: fields => request('activity_tc/index', fields),
  source: 'train',
  detailRoute: 'pages/train/detail',
  staysOnReturn: true,
  describe: row => ({
    subtitle: row.sub_name,
    time: row.sign_at_text,
    label: isSignedUp(row) ? '已报名' : { 1: openLabel, 2: '报名未开始', 3: endedLabel }[row.sign_status],
  }),
}
