/*
 * Joins the handlers of the regional activities and loads their pictures by import.
 */
import './art'
import { attendeeActions } from './attendees'
import { checkInActions } from './checkIn'
import { editingActions } from './editing'
import { listActions } from './lists'

export const spread = { ...attendeeActions, ...checkInActions, ...editingActions, ...listActions }
