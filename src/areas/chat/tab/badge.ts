/** Unread messages are shown up to 99; requests and other counts in full. */
export const cappedCount = (count: number) => (count > 99 ? '99+' : count)
