/*
 * Merges the handlers of the agent's areas into one object; a key given twice would take the later
 * spread's handler.
 */
import type { Handlers } from '../../core/handlers'
import { applicationActions } from './applications/actions'
import { communityActions } from './community/actions'
import { statisticsActions } from './community/statistics'
import { warehouseActions } from './warehouse'

export const agent = {
  ...applicationActions,
  ...communityActions,
  ...statisticsActions,
  ...warehouseActions,
} satisfies Partial<Handlers>
