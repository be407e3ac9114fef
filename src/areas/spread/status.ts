import type { Numeric } from './api'

type WithStatus = { status: Numeric }

/** Sign-up, full editing and deletion are open. */
export const isUpcoming = ({ status }: WithStatus) => status === 0
/** Only the end may still change. */
export const isUnderWay = ({ status }: WithStatus) => String(status) === '1'
