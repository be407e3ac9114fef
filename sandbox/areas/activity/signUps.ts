import type { CampAnswers } from '@/areas/activity/signUp/api'
import type { Id } from '@/config/request'
import type { Person } from '../../core/people'
import { area } from '../../core/regions'
import { table } from '../../core/tables'
import { day } from '../../core/time'
import type { Activity } from './activities'
import type { Camp } from './camps'
import { regionIdsOf } from './offers'

/** An attendee's answers. Fields that the activity doesn't ask for are empty. */
export interface Answers {
  name: string
  mobile: string
  docking_name: string
  idcard: string
  photo: string
  gender: number
  service_id: Id
  /** The district's id; 0: none. */
  district: number
}

/** One place at an activity. */
export interface SignUp {
  id: number
  /** Who paid for it. */
  user: number
  activity: number
  at: number
  /** Undefined while a bought seat waits to be filled. */
  answers?: Answers
  /** It was bought as a seat, so its attendee can be changed. */
  isSeat?: boolean
  checkedInAt?: number
}

export const blankAnswers: Answers = {
  name: '',
  mobile: '',
  docking_name: '',
  idcard: '',
  photo: '',
  gender: 1,
  service_id: '',
  district: 0,
}
const shopperAnswers = () => ({
  name: '沈木兮',
  mobile: '13800000001',
  idcard: '532901199203150026',
  photo: 'pic/woman-artist.png',
  gender: 2,
})

export const signUps = table<SignUp>('activity sign-ups', () => {
  const daysAgo = (days: number) => Date.now() - days * day
  const own = () => ({ ...shopperAnswers(), docking_name: '周小满', service_id: 1, district: area('大理市') })
  const friend = { ...blankAnswers, name: '何远山', mobile: '13900001234', docking_name: '沈木兮' }
  const deer = { ...blankAnswers, name: '林小鹿', mobile: '13800000002', gender: 2 }
  return [
    { id: 1, user: 1, activity: 12, at: daysAgo(6), answers: own() },
    { id: 2, user: 1, activity: 12, at: daysAgo(5), answers: friend, isSeat: true },
    { id: 3, user: 1, activity: 12, at: daysAgo(5), isSeat: true },
    { id: 4, user: 1, activity: 1, at: daysAgo(3), answers: own() },
    { id: 5, user: 1, activity: 5, at: daysAgo(40), answers: own(), checkedInAt: daysAgo(25) },
    { id: 6, user: 1, activity: 5, at: daysAgo(40), isSeat: true },
    { id: 7, user: 2, activity: 12, at: daysAgo(2), answers: deer, checkedInAt: Date.now() },
  ]
})

/** Called for each new place at an activity. The tickets listen here. */
export const whenSignedUp: ((signUp: SignUp, activity: Activity) => unknown)[] = []

export interface CampSignUp {
  id: number
  user: number
  camp: number
  at: number
  answers: CampAnswers
  /** Empty until one is assigned. */
  tutor: string
  /** The state of the assessment. */
  statusText: string
  /** Undefined: added by the staff. `type` is the host's name of the method; `amount` is in cents. */
  payment?: { type: string; amount: number }
}

export const campSignUps = table<CampSignUp>('camp sign-ups', () => {
  const answers = {
    ...shopperAnswers(),
    ...regionIdsOf(area('大理市')),
    meet_name: '周小满',
    address: '大理古城叶榆路 21 号',
    social_job: '',
    business: '文创设计',
    on_business: 1,
    suggest: '',
  }
  const payment = { type: 'wechat', amount: 39900 }
  return [
    { id: 1, user: 1, camp: 9, at: Date.now() - 140 * day, answers, tutor: '', statusText: '考核通过' },
    { id: 2, user: 1, camp: 1, at: Date.now() - 4 * day, answers, tutor: '阿岚', statusText: '待考核', payment },
  ]
})

export const signUpsOf = (user: Person | undefined, activity: Activity) =>
  signUps.filter(row => row.user === user?.id && row.activity === activity.id)
export const isInCamp = (user: Person | undefined, camp: Camp) =>
  !!campSignUps.find(row => row.user === user?.id && row.camp === camp.id)

export const takenPlaces = (activity: Activity) =>
  activity.takenByOthers + signUps.filter(row => row.activity === activity.id).length
export const takenCampPlaces = (camp: Camp) =>
  camp.takenByOthers + campSignUps.filter(row => row.camp === camp.id).length
