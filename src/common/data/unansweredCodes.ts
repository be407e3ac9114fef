import { listen } from '@/kit/events'

/**
 * The scanned codes whose confirmation got no answer: a guest's check-in, a voucher. It may have arrived. The next one
 * then says that the code is used already, although nobody has let its holder in.
 */
export const unansweredCodes = new Set<string>()
listen('loggedOut', () => unansweredCodes.clear())
