import { balanceOf, type Currency } from '../../sandbox/core/money'
import { people } from '../../sandbox/core/people'

/** What the host says that a user has. Money is in cents. */
export const owned = (userId: number, currency: Currency) => balanceOf(people.get(userId)!, currency)
