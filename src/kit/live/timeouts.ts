/** A player or a pusher gives its stream up after this long without data. Until then it reconnects by itself. */
export const lostAfterMs = 15_000
export const retryAfterMs = 500
/** A connection that carries nothing for this long is replaced. */
export const stalledAfterMs = 6000

/** The event codes of a stream that was given up. */
export const playLost = -2301
export const pushLost = -1307
