import { listen } from '@/kit/events'

/**
 * The scanned codes whose confirmation got no answer. It may have arrived: the next one then says that the guest is
 * checked in already, although nobody has let him in.
 */
export const unansweredCodes = new Set<string>()
listen('loggedOut', () => unansweredCodes.clear())
