import type { Seat } from '@/areas/activity/seats/api'
import type { Handlers } from '../../../core/handlers'
import { refuse } from '../../../core/refuse'
import { regionText } from '../../../core/regions'
import { dateTime } from '../../../core/time'
import { findActivity, type Activity } from '../activities'
import { batchCode, seatCode } from '../checkIn/codes'
import { answerFields, readAnswers, summaryOf } from '../signUp/answers'
import { blankAnswers, signUps, signUpsOf, type SignUp } from '../signUps'

const isChangeable = ({ isSeat, checkedInAt }: SignUp, { status }: Activity) => isSeat && !checkedInAt && status !== 3

function rowOf(signUp: SignUp, activity: Activity, origin: string): Seat {
  const { id, at, answers, checkedInAt } = signUp
  const hasEnded = activity.status === 3
  const whileRunning = hasEnded ? 2 : 1
  const signin_status = checkedInAt ? 1 : hasEnded ? 2 : 0
  return {
    id,
    ...answerFields(answers ?? blankAnswers, origin),
    area_name: regionText(answers?.district ?? 0),
    sign_at: dateTime(at),
    show_fill: answers ? 0 : whileRunning,
    show_trans: answers ? 0 : whileRunning,
    show_edit: answers && isChangeable(signUp, activity) ? 1 : 0,
    show_signin: answers && !activity.hasNoCheckIn ? whileRunning : 0,
    signin_status,
    signin_status_text: ['待签到', '已签到', '未到场'][signin_status]!,
    signin_qrcode: answers ? seatCode(signUp) : '',
    is_score: answers && activity.hasPoints ? 1 : 0,
    is_ticket: answers && activity.hasTicket ? 1 : 0,
  }
}

export const seatActions = {
  'activity/selfSignIndex': ({ activity_id }, { user, origin }) => {
    const activity = findActivity(activity_id)
    return {
      data: signUpsOf(user, activity).map(signUp => rowOf(signUp, activity, origin)),
      last_page: 2, // although it is all on the first
      batch_signin_qrcode: batchCode({ user: user.id, activity: activity.id }),
    }
  },
  'activity/fillInfo': ({ sign_id, is_check, apply_detail }, { user }) => {
    const seat = signUps.find(row => String(row.id) === sign_id && row.user === user.id) ?? refuse('名额不存在')
    const activity = findActivity(seat.activity)
    if (!isChangeable(seat, activity)) refuse('该名额已不能修改')
    const answers = readAnswers(activity, apply_detail)
    const others = signUpsOf(user, activity).filter(other => other !== seat)
    if (answers.mobile && others.some(other => other.answers?.mobile === answers.mobile))
      refuse('该手机号已报名本次活动')
    if (is_check === '1') return { confirm_info: summaryOf(activity, answers) }
    seat.answers = answers
    return null
  },
} satisfies Partial<Handlers>
