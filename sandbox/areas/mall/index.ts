/*
 * Merges the mall's handlers into one object keyed by endpoint path. A later spread replaces an
 * earlier entry with the same key, so paths must stay distinct across the modules. './goodsArt' is
 * imported for its side effects alone.
 */
import { cartActions } from './cart'
import { categoryActions } from './categories/actions'
import { couponGifts } from './coupons/actions'
import { goodsDetail } from './detail'
import './goodsArt'
import { goodsEvaluations } from './evaluations'
import { homeActions } from './home'
import { goodsLists } from './lists'
import { goodsOffers } from './offers'
import { savedLists } from './saved/actions'
import { searchActions } from './search/actions'
import { shopFollows } from './shop/follows'
import { shopHome } from './shop/home'

export const mall = {
  ...cartActions,
  ...goodsDetail,
  ...goodsEvaluations,
  ...homeActions,
  ...goodsLists,
  ...goodsOffers,
  ...categoryActions,
  ...couponGifts,
  ...savedLists,
  ...searchActions,
  ...shopFollows,
  ...shopHome,
}
