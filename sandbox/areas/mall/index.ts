import { cartActions } from './cart'
import { goodsDetail } from './detail'
import { goodsEvaluations } from './evaluations'
import { homeActions } from './home'
import { goodsLists } from './lists'
import { goodsOffers } from './offers'
import { shopFollows } from './shop/follows'

export const mall = {
  ...cartActions,
  ...goodsDetail,
  ...goodsEvaluations,
  ...homeActions,
  ...goodsLists,
  ...goodsOffers,
  ...shopFollows,
}
