/*
 * Supplies the delivery methods and category trees that the store editor offers. `deliveryMethods`
 * and `serviceCategories` also serve as the checks when a save arrives, so a change here alters
 * what is accepted.
 */
import type { CategoryTree } from '@/areas/merchant/goods/storeEditor/api'
import type { BusinessHandlers } from '../../../../core/handlers'
import { trades } from '../../../local/trades'
import { ownShop } from '../../shops'
import { goodsCategories } from '../editor'

export const deliveryMethods = ['快递', '同城配送', '到店自提']

/** It has no children, and the seeded services lie in it. */
export const otherServices = { id: 99, name: '其他服务', child: [] }

/**
 * A child's id is built from its trade's: the second entry in `stores` of trade 3 gets 3 * 100 + 1
 * = 301. Reordering `stores` therefore changes the ids.
 */
export const serviceCategories = (): CategoryTree => [
  ...trades.map(({ id, name, stores }) => ({
    id,
    name,
    child: Object.keys(stores).map((name, at) => ({ id: id * 100 + at, name })),
  })),
  otherServices,
]

export const choiceActions = {
  'goods/distribution': () => deliveryMethods.map(name => ({ name })),
  'goods/goodsCategoryClass': ({ shop_id, type }, { user }) => {
    ownShop(user, shop_id)
    if (type === 'nearby') return serviceCategories()
    return goodsCategories().map(({ id, name, children }) => ({ id, name, child: children }))
  },
} satisfies Partial<BusinessHandlers>
