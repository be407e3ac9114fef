/*
 * Merges the business tools' actions and loads the contacts module just for its side effect.
 */
import { directoryActions } from './directory/actions'
import { queryActions } from './query/actions'
import './query/contacts'
import { reportActions } from './reports/actions'

export const tools = { ...directoryActions, ...queryActions, ...reportActions }
