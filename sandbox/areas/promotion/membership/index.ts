/*
 * Joins the handlers for home page, gifts and purchase into one map.
 */
import { giftActions } from './gifts'
import { homeActions } from './home'
import { purchaseActions } from './purchase'

export const membershipActions = { ...homeActions, ...giftActions, ...purchaseActions }
