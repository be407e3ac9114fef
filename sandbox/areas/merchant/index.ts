import type { BusinessHandlers } from '../../core/handlers'
import { addressActions } from './addresses'
import { homeActions } from './home'

/** The back office, under `business/`. */
export const merchant = {
  ...addressActions,
  ...homeActions,
} satisfies Partial<BusinessHandlers>
