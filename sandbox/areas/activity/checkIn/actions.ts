import type { Handlers } from '../../../core/handlers'
import { refuse } from '../../../core/refuse'
import { hour } from '../../../core/time'
import { findActivity, type Activity } from '../activities'
import { signUps } from '../signUps'
import { coveredBy } from './codes'

/** From midnight on the first day. */
export const hasCheckInBegun = ({ startsAt }: Activity) => Date.now() >= startsAt - 9 * hour

const verdict = (status: number, status_text: string) => ({ status, status_text })

export const checkInActions = {
  'activity/signinBtn': (_, { user }) => {
    const due = signUps.find(row => {
      const activity = findActivity(row.activity)
      const isOpen = activity.status !== 3 && !activity.hasNoCheckIn && hasCheckInBegun(activity)
      return row.user === user.id && row.answers && !row.checkedInAt && isOpen
    })
    return { act_id: due?.activity ?? 0 }
  },
  'activity/getScanSignin': ({ qrcode }, { user }) => {
    const places = coveredBy(qrcode)
    if (places.some(({ activity }) => !findActivity(activity).staff.includes(user.id))) refuse('您不是工作人员')
    return { data: places.map(({ answers }) => ({ name: answers!.name, mobile: answers!.mobile || null })) }
  },
  'activity/confirmSignin': ({ qrcode }, { user }) => {
    const places = coveredBy(qrcode)
    if (!places[0]) return verdict(5, '签到码无效')
    const activity = findActivity(places[0].activity)
    if (!activity.staff.includes(user.id)) return verdict(4, '您不是本次活动的工作人员')
    if (!hasCheckInBegun(activity)) return verdict(3, '签到尚未开始')
    const waiting = places.filter(({ checkedInAt }) => !checkedInAt)
    for (const place of waiting) place.checkedInAt = Date.now()
    return waiting.length ? verdict(1, '签到成功') : verdict(2, '已签到，请勿重复签到')
  },
} satisfies Partial<Handlers>
