import type { Id } from '@/config/request'
import { settings } from '@/config/settings'

/** A user's chat account. */
export const accountOf = (userId: Id) => settings.im.chatPrefix + userId
/** Empty for an account that is no user's, such as a shop's or "administrator". */
export const userIdOf = (account: string) =>
  account.startsWith(settings.im.chatPrefix) ? account.slice(settings.im.chatPrefix.length) : ''
