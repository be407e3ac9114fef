import type { BaseRecord } from './api'

type State = Pick<BaseRecord, 'sign_status' | 'is_sign'>

export const isOpen = ({ sign_status }: State) => sign_status === 1
export const isUpcoming = ({ sign_status }: State) => sign_status === 2
export const hasEnded = ({ sign_status }: State) => sign_status === 3
export const isSignedUp = ({ is_sign }: State) => is_sign === 1
