/*
 * Gathers the community's handlers into one object. The first two imports are there for their side
 * effects, the pictures and the seeded card. If two sets shared an action's name, the later spread
 * would win.
 */
import './art'
import './chatCard'
import { directoryActions } from './directories/actions'
import { homeActions } from './home/actions'
import { applicationActions } from './points/applications'
import { exchangeActions } from './points/exchanges'
import { statementActions } from './points/statement'
import { logActions } from './rankings/logs'
import { rankingActions } from './rankings/rankings'

export const community = {
  ...applicationActions,
  ...directoryActions,
  ...exchangeActions,
  ...homeActions,
  ...logActions,
  ...rankingActions,
  ...statementActions,
}
