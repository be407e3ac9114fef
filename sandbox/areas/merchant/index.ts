import type { BusinessHandlers } from '../../core/handlers'
import { addressActions } from './addresses'
import { homeActions } from './home'
import { onboardingActions } from './onboarding/actions'
import './onboarding/art'
import { settingsActions } from './settings'
import { walletActions } from './wallet'

/** The back office, under `business/`. */
export const merchant = {
  ...addressActions,
  ...homeActions,
  ...onboardingActions,
  ...settingsActions,
  ...walletActions,
} satisfies Partial<BusinessHandlers>
