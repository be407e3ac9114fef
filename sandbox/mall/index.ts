/*
 * Joins four groups of goods and cart handlers into one table; a later group wins a shared name.
 */
import { cartActions } from './cart'
import { goodsDetail } from './detail'
import { goodsEvaluations } from './evaluations'
import { goodsOffers } from './offers'

export const goodsActions = { ...goodsDetail, ...goodsOffers, ...goodsEvaluations, ...cartActions }
