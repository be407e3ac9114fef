import { createHash } from 'node:crypto'
import { scannableCodes } from '../../../services/phone/cards'
import { signUps, type SignUp } from '../signUps'

/** The key is a digest, so that one seat's code doesn't give away the next one's. */
const codeOf = (subject: string) =>
  JSON.stringify({ s: 'activity_signin', k: createHash('sha256').update(subject).digest('base64url').slice(0, 12) })

export const seatCode = ({ id }: Pick<SignUp, 'id'>) => codeOf(`seat ${id}`)
/** Covers all of a user's places at one activity. */
export const batchCode = ({ user, activity }: Pick<SignUp, 'user' | 'activity'>) => codeOf(`batch ${user} ${activity}`)

/** The places with an attendee that a code stands for. Those that are checked in count only once all are. */
export function coveredBy(code: string) {
  const places = signUps.filter(row => row.answers && (seatCode(row) === code || batchCode(row) === code))
  const waiting = places.filter(({ checkedInAt }) => !checkedInAt)
  return waiting.length ? waiting : places
}

scannableCodes.set('activity', () => {
  const newest = signUps.filter(row => row.answers).toSorted((a, b) => b.at - a.at)
  const seats = newest
    .slice(0, 3)
    .map(row => ({ label: `Seat ${row.id}: ${row.answers!.name}`, text: () => seatCode(row) }))
  const bought = newest.find(row => row.isSeat)
  return bought ? [...seats, { label: `All seats of seat ${bought.id}'s buyer`, text: () => batchCode(bought) }] : seats
})
