/*
 * Writes and reads the codes by which people check in and out, and records the result on their
 * sign-up. codeOf makes the text, readCode finds the activity and kind behind it, and isCodeOpen
 * tells whether the moment is right. A check-out needs a check-in before it. The codes of open
 * activities are also offered to the phone's scanner.
 */
import type { Handlers } from '../../core/handlers'
import { refuse } from '../../core/refuse'
import { regionPath } from '../../core/regions'
import { dateTime, hour } from '../../core/time'
import { scannableCodes } from '../../services/phone/cards'
import { outings, signUpOf, type Outing } from './outings'

type CodeKind = 'act_r_si' | 'act_r_so'

/**
 * The order of the keys matters, since readCode compares the whole text.
 */
export const codeOf = (s: CodeKind, { id, secret }: Outing) => JSON.stringify({ s, id, k: secret })

/** The check-in opens an hour before the start, the check-out with the start; it closes two hours after the end. */
export function isCodeOpen(kind: CodeKind, { startsAt, endsAt }: Outing) {
  // The start of a window belongs to it, its end doesn't. For an activity from 09:00 to 12:00,
  // check-in runs from 08:00 until 12:00 and check-out from 09:00 until 14:00.
  const [from, until] = kind === 'act_r_si' ? [startsAt - hour, endsAt] : [startsAt, endsAt + 2 * hour]
  return Date.now() >= from && Date.now() < until
}

/**
 * Parses nothing: it writes the codes of the existing activities and looks for an equal text. The
 * code of a deleted activity therefore stops working.
 */
function readCode(text: string) {
  for (const outing of outings.all)
    for (const kind of ['act_r_si', 'act_r_so'] as const) if (text === codeOf(kind, outing)) return { outing, kind }
  return refuse('二维码已失效')
}

/** The numbers of the result pictures. */
export const results = { onTime: 1, late: 2, checkedOut: 3, early: 4 }

export const checkInActions = {
  'activity_region/scanShow': ({ qrcode }) => {
    const { name, leaderName, district, address, startsAt, endsAt } = readCode(qrcode).outing
    const times = { start_at: dateTime(startsAt), end_at: dateTime(endsAt) }
    return { name, leader_name: leaderName, area_name: regionPath(district).join(''), address, ...times }
  },
  'activity_region/scanConfirm': ({ qrcode }, { user }) => {
    const { outing, kind } = readCode(qrcode)
    const signUp = signUpOf(outing, user) ?? refuse('您还没有报名该活动')
    // Both 1 and 2 mean the person was there; 0 and 3 leave the scan open.
    const hasDone = (state: number) => state === 1 || state === 2
    if (kind === 'act_r_si') {
      if (hasDone(signUp.checkIn)) refuse('您已签到，请勿重复签到')
      if (!isCodeOpen(kind, outing)) refuse('不在签到时间内')
      // Exactly at the start still counts as on time.
      signUp.checkIn = Date.now() > outing.startsAt ? 2 : 1
      return { status: signUp.checkIn === 2 ? results.late : results.onTime }
    }
    if (!hasDone(signUp.checkIn)) refuse('请先签到')
    if (hasDone(signUp.checkOut)) refuse('您已签退，请勿重复签退')
    if (!isCodeOpen(kind, outing)) refuse('不在签退时间内')
    // The same 2 that means late at check-in means too early here.
    signUp.checkOut = Date.now() < outing.endsAt ? 2 : 1
    return { status: signUp.checkOut === 2 ? results.early : results.checkedOut }
  },
} satisfies Partial<Handlers>

// A function, so the windows are judged when the list is asked for. Up to two activities give two
// entries each, even if just one of their windows is open.
scannableCodes.set('spread', () =>
  outings
    .filter(outing => isCodeOpen('act_r_si', outing) || isCodeOpen('act_r_so', outing))
    .toSorted((a, b) => b.madeAt - a.madeAt)
    .slice(0, 2)
    .flatMap(outing => [
      { label: `Check-in: ${outing.name}`, text: () => codeOf('act_r_si', outing) },
      { label: `Check-out: ${outing.name}`, text: () => codeOf('act_r_so', outing) },
    ]),
)
