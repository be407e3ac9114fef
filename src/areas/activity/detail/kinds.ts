import { request, type Id } from '@/config/request'
import type { usePage } from '@/kit/pages'
import type { ActivityRecord, Attendee, AttendeeGroup, BaseRecord, CampRecord } from '../api'
import type { SignUpSource } from '../signUp/signedUp'
import { hasEnded, isOpen, isSignedUp, isUpcoming } from '../status'
import { linesOf } from '../texts'

type Read<Data> = (activity_id: string) => Promise<{ code: number; msg: string; data: Data }>
type Fact = { label: string; text: string; isPrice?: boolean }

/** What differs between the details of an activity and of a camp. */
export interface DetailKind<Detail extends BaseRecord> {
  read: Read<Detail>
  attendees: AttendeeKind
  /** The `source` of its share cards. It also names its folder in the mini program. */
  source: SignUpSource
  describe: (record: Detail) => DetailView
  /** Why this user can't sign up, whatever the bottom bar offers. */
  obstacle?: (record: Detail) => Obstacle | undefined
  openForm: (page: Pick<ReturnType<typeof usePage>, 'open'>, record: Detail, query: { id: Id; cid: Id }) => unknown
}
export interface AttendeeKind {
  read: Read<{ data: Attendee[] | AttendeeGroup[] }>
  heading: string
  /** Stands for a service assistant without a name. */
  unnamed: string
}
export interface Obstacle {
  content: string
  picture: string
}
export interface DetailView {
  titleLines: string[]
  facts: Fact[]
  place: Fact
  longPicture: string
  shareIntro: string
  /** The bottom bar: the way to the user's sign-ups, a state that takes no tap, and the sign-up. */
  bar: { hasSignUps?: boolean; state?: string; canSignUp: boolean }
}

const feeOf = ({ sign_fee }: BaseRecord): Fact => ({ label: '报名费用：', text: `${sign_fee}元/人`, isPrice: true })

export const activityDetail: DetailKind<ActivityRecord> = {
  read: activity_id => request('activity/show', { activity_id }),
  attendees: { read: activity_id => request('activity/signIndex', { activity_id }), heading: '参会人员', unnamed: '' },
  source: 'report',
  describe: record => ({
    titleLines: linesOf(record.sub_name || record.name),
    facts: [
      isOpen(record) ? { label: '报名时间：', text: record.sign_at } : { label: '活动时间：', text: record.open_at },
      feeOf(record),
    ],
    place: { label: '详细地址：', text: record.address },
    longPicture: (!isOpen(record) && record.sign_image) || record.detail_image,
    shareIntro: record.cate_id_text,
    bar: { hasSignUps: isSignedUp(record), canSignUp: isOpen(record) },
  }),
  openForm: (page, { max_subs_count }, { id, cid }) =>
    page.open('pages/report/report', { id, count: max_subs_count, cid }),
}

function campBar(record: CampRecord): DetailView['bar'] {
  if (isSignedUp(record) && !hasEnded(record)) return { state: '已报名', canSignUp: false }
  return { state: isUpcoming(record) ? '未开始' : undefined, canSignUp: isOpen(record) }
}

export const campDetail: DetailKind<CampRecord> = {
  read: activity_id => request('activity_tc/show', { activity_id }),
  attendees: {
    read: activity_id => request('activity_tc/signIndex', { activity_id }),
    heading: '报名列表',
    unnamed: '其他',
  },
  source: 'train',
  describe: record => ({
    titleLines: [record.name],
    facts: [
      { label: '活动时间：', text: record.open_at_text },
      feeOf(record),
      { label: '开营时间：', text: record.open_camp_at_text || '待定' },
    ],
    place: { label: '开营地址：', text: record.full_address },
    longPicture: hasEnded(record) ? '' : record.detail_image,
    shareIntro: 'vizivor',
    bar: campBar(record),
  }),
  obstacle({ scope_hint_status, scope_hint_text, is_full }) {
    if (scope_hint_status === 1)
      return { content: `您好，本次活动仅支持${scope_hint_text}参与`, picture: 'zozive_daz/static/live/noAuth.png' }
    if (is_full === 1) return { content: '您好，本次报名活动人数已满！', picture: 'zozive_daz/static/live/noAuth1.png' }
    return undefined
  },
  openForm: (page, { sign_fee }, { id, cid }) => page.open('pages/train/report', { id, fee: sign_fee, cid }),
}
