import type { Id } from '@/config/request'
import { listen } from '@/kit/events'

/** "report": an activity; "train": a camp. */
export type SignUpSource = 'report' | 'train'

declare module '@/kit/events' {
  interface Events {
    /** The user has signed up for this activity or camp. */
    signedUp: { source: SignUpSource; id: Id }
  }
}

/** For pages that show the user's sign-ups but aren't read again when he comes back from one. */
export const onSignedUp = (source: SignUpSource, show: (id: Id) => unknown) =>
  listen('signedUp', signUp => signUp.source === source && show(signUp.id))
