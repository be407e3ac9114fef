import { LAG_MS, settlePayment } from '@/common/money/unsettled'
import type { Id } from '@/config/request'
import { listen, publish } from '@/kit/events'
import type { Query } from '@/kit/pages'
import { isNumber, isText, isTextOrNumber, listOf, oneOf, optional, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'

/** "report": an activity; "train": a camp. */
export type SignUpSource = 'report' | 'train'
/** What the host's confirmation of a payment sets to 1. */
export const payFlags = { report: 'meetPayState', train: 'trainPayState' } as const

interface SignUp {
  source: SignUpSource
  id: Id
  /** How its payment is named. */
  subject: string
  /** The query of its result page. */
  result: Query
}

declare module '@/kit/events' {
  interface Events {
    /** The host has confirmed that the user has signed up for this activity or camp, or has bought seats. */
    signedUp: SignUp
  }
}
declare module '@/kit/storage' {
  interface Stored {
    /**
     * What the host may still confirm: earlier ones that are known to be paid, then the last one sent. Its confirmation
     * names none, and may come after a restart.
     */
    sentSignUps: (SignUp & { paidAt?: number })[]
  }
}
const shape = listOf(
  recordWith({
    source: oneOf('report', 'train'),
    id: isTextOrNumber,
    subject: isText,
    result: recordWith(),
    paidAt: optional(isNumber),
  }),
)
const readSent = () => storage.get('sentSignUps', shape) ?? []
const allBut = (name: string) => readSent().filter(({ subject }) => subject !== name)

export const noteSent = (signUp: SignUp) =>
  storage.set('sentSignUps', [
    ...allBut(signUp.subject).filter(({ paidAt = 0 }) => Date.now() < paidAt + LAG_MS),
    signUp,
  ])
/** The last one sent has been paid. The others have their time already. */
export const notePaid = () =>
  storage.set(
    'sentSignUps',
    readSent().map(sent => ({ paidAt: Date.now(), ...sent })),
  )
export const forgetSent = (subject: string) => storage.set('sentSignUps', allBut(subject))
/** What may have been sent from the form of this activity or camp before the phone ended the app. */
export const unansweredFor = (id: Id) => readSent().find(sent => sent.id === id && !sent.paidAt)?.subject

listen('paymentConfirmed', flag => {
  // The last one sent comes last, since it may have been cancelled.
  const [signUp, ...others] = readSent().filter(({ source }) => payFlags[source] === flag)
  if (!signUp) return
  forgetSent(signUp.subject)
  // With others it is a guess, so another payment for this one must still ask.
  if (!others.length) settlePayment(signUp.subject)
  publish('signedUp', signUp)
})

/** For pages that show the user's sign-ups but aren't read again when he comes back from one, and for the one that pays. */
export const onSignedUp = (source: SignUpSource, show: (signUp: SignUp) => unknown) =>
  listen('signedUp', signUp => signUp.source === source && show(signUp))
