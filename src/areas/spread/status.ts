type WithStatus = { status: number }

/** Sign-up, full editing and deletion are open. */
export const isUpcoming = ({ status }: WithStatus) => status === 0
/** Only the end may still change. */
export const isUnderWay = ({ status }: WithStatus) => status === 1
