/*
 * Merges the application and contract handlers into one table, and loads two modules for their
 * effects alone.
 */
import { applicationActions } from './applications/actions'
import './art'
import { contractActions } from './contracts/actions'
import './contracts/invitation'

export const partner = { ...applicationActions, ...contractActions }
