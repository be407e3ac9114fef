import { pageOf, type Handlers } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { profileOf, type Person } from '../../../core/people'
import { table } from '../../../core/tables'
import { dateTime, hour, minuteOf } from '../../../core/time'
import { addPicture, discs } from '../../../services/cdn/drawing'
import { emoji } from '../../../services/cdn/shapes'
import { findActivity } from '../activities'
import { findCamp } from '../camps'
import { campSignUps } from '../signUps'

addPicture(
  'zozive_daz/static/user/rereda/trainBg.png',
  750,
  420,
  ['#fcd58d', '#fdeccb'],
  // Faint, since a long name or the share icon may lie over it.
  `${discs(640, 150, '#fff')}<g opacity=".3">${emoji('trophy', 510, 110, 120)}</g>`,
)

/** The newest first. */
const pointChanges = table('activity points', () =>
  [
    { user: 1, activity: 12, scores: [5, 10, -5, 20, 0, 5, 5, 15, -2, 10, 5, 30] },
    { user: 2, activity: 12, scores: [50, 60] },
    { user: 3, activity: 12, scores: [120] },
    { user: 1, activity: 5, scores: [-10, 10] },
  ].flatMap(({ user, activity, scores }) =>
    scores.map((score, index) => ({
      id: `${activity}-${user}-${index}`,
      user,
      activity,
      score,
      at: Date.now() - (2 + index * 9.3) * hour,
    })),
  ),
)
const changesIn = (activityId: string) => {
  const { id } = findActivity(activityId)
  return pointChanges.filter(row => row.activity === id)
}

/** Only a positive total has a rank. */
function standing(user: Person, activityId: string) {
  const totals = new Map<number, number>()
  for (const row of changesIn(activityId)) totals.set(row.user, (totals.get(row.user) ?? 0) + row.score)
  const score_total = totals.get(user.id) ?? 0
  const ahead = [...totals.values()].filter(total => total > score_total).length
  return { score_total, score_rank: score_total > 0 ? ahead + 1 : 0 }
}

const payTypeTexts: Record<string, string> = {
  wechat: '微信支付',
  alipay: '支付宝',
  balance: '能量余额',
  promotion: '能量收益',
  zero: '零元支付',
}

export const recordActions = {
  'activity_score/home': ({ activity_id }, { user, origin }) => ({
    user: profileOf(user, origin),
    ...standing(user, activity_id),
  }),
  'activity_score/log': ({ activity_id, page }, { user }) => {
    const own = changesIn(activity_id).filter(row => row.user === user.id)
    return pageOf(
      own.map(({ at, score }) => ({ created_at: dateTime(at), score })),
      page,
    )
  },
  'activity_tc/signLogIndex': ({ page }, { user }) => {
    const own = campSignUps.filter(row => row.user === user.id).toReversed()
    const rows = own.map(({ camp, at, tutor, statusText, payment }) => {
      const { id, name, startsAt, isOpeningUnknown } = findCamp(camp)
      return {
        activity: { id, name, open_camp_at_text: isOpeningUnknown ? '' : minuteOf(startsAt) },
        service_tutor_name: tutor,
        status_text: statusText,
        pay: payment
          ? {
              pay_type_text: payTypeTexts[payment.type],
              pay_amount: yuan(payment.amount),
              created_at_text: dateTime(at),
            }
          : null,
      }
    })
    return pageOf(rows, page)
  },
} satisfies Partial<Handlers>
