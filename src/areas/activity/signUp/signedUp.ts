import { settlePayment } from '@/common/money/unsettled'
import type { Id } from '@/config/request'
import { listen, publish } from '@/kit/events'
import type { Query } from '@/kit/pages'
import { isText, isTextOrNumber, oneOf, recordWith } from '@/kit/shape'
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
    /** The last one whose payment was sent. The host's confirmation names none, and may come after a restart. */
    sentSignUp: SignUp
  }
}
const shape = recordWith({
  source: oneOf('report', 'train'),
  id: isTextOrNumber,
  subject: isText,
  result: recordWith(),
})

listen('paymentConfirmed', flag => {
  const signUp = storage.get('sentSignUp', shape)
  if (!signUp || payFlags[signUp.source] !== flag) return
  storage.remove('sentSignUp')
  settlePayment(signUp.subject)
  publish('signedUp', signUp)
})

/** For pages that show the user's sign-ups but aren't read again when he comes back from one, and for the one that pays. */
export const onSignedUp = (source: SignUpSource, show: (id: Id, result: Query) => unknown) =>
  listen('signedUp', signUp => signUp.source === source && show(signUp.id, signUp.result))
