import type { BusinessHandlers } from '../../core/handlers'
import { addressActions } from './addresses'
import { shopCommentActions } from './comments'
import { shopGoodsActions } from './goods'
import { homeActions } from './home'
import { onboardingActions } from './onboarding/actions'
import './onboarding/art'
import { settingsActions } from './settings'
import { walletActions } from './wallet'
import { shopOrderActions } from './orders'
import { shopRefundActions } from './refunds'

/** The back office, under `business/`. */
export const merchant = {
  ...addressActions,
  ...homeActions,
  ...onboardingActions,
  ...settingsActions,
  ...walletActions,
  ...shopCommentActions,
  ...shopGoodsActions,
  ...shopOrderActions,
  ...shopRefundActions,
} satisfies Partial<BusinessHandlers>
