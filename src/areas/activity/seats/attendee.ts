import { meansSame } from '@/common/data/edits'
import { accepted, request, type Id } from '@/config/request'
import { loading, modal } from '@/kit/dialogs'
import type { ApplyAnswer } from '../signUp/api'

type Attendee = Partial<Record<string, unknown>>
const isSamePerson = (a: Attendee, b: Attendee) =>
  ['name', 'mobile', 'idcard', 'docking_name'].every(field => meansSame(a[field], b[field]))

/**
 * Asks before answers replace those that the seat has got since its form was opened: whoever it was given to may have
 * filled it, or a relative on another phone. `loaded` is what the form began with.
 */
export async function mayReplaceAttendee(activity_id: Id, id: Id, answers: ApplyAnswer[], loaded: Attendee = {}) {
  const seats = await accepted(request('activity/selfSignIndex', { activity_id }, { isReturn: 1 }).finally(loading()))
  const seat = seats?.data.find(row => String(row.id) === String(id))
  const typed = Object.fromEntries(answers.map(({ type, value }) => [type, value]))
  if (!seat?.name || isSamePerson(seat, loaded) || isSamePerson(seat, typed)) return true
  return modal({ content: '该名额刚被填写，继续将替换：', subject: `${seat.name} ${seat.mobile}`, ok: '替换' })
}
