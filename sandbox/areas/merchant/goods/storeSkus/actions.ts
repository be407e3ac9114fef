/*
 * Serves the spec names and values that a merchant can pick from, and adds new values. Names are
 * common to all shops, while values belong to one shop and are stored under the spec's name. The
 * value calls therefore first settle the online shop and turn `attr_id` into a name.
 */
import type { BusinessHandlers } from '../../../../core/handlers'
import type { Person } from '../../../../core/people'
import { refuse } from '../../../../core/refuse'
import { selectedShop, shopsOf } from '../../shops'
import { listedSpecs, specNames, specValue, specValues } from '../specs'

/** These calls name no shop: it is the online shop that the merchant has selected, or else the first. */
const onlineShopOf = (user: Person) =>
  [selectedShop(user), ...shopsOf(user)].find(shop => shop?.type === 1) ?? refuse('店铺不存在')

const nameOf = (id: string) => specNames.get(id)?.name ?? refuse('规格不存在')

/** As JSON text, the newest first. */
function valuesOf(user: Person, attr_id: string) {
  const [shop, spec] = [onlineShopOf(user).id, nameOf(attr_id)]
  const values = specValues.filter(one => one.shop === shop && one.spec === spec)
  return JSON.stringify(values.toReversed().map(({ id, text }) => ({ id, attr_value: text })))
}

/**
 * `specificationsValList` wraps the JSON text in an object under the spec's id, while the `New`
 * call sends it bare. Adding a text that the shop already has gives the id of the existing value.
 */
export const specActions = {
  'goods/specificationsList': listedSpecs,
  'goods/specificationsListNew': listedSpecs,
  'goods/specificationsValList': ({ attr_id }, { user }) => ({ [attr_id]: valuesOf(user, attr_id) }),
  'goods/specificationsValListNew': ({ attr_id }, { user }) => valuesOf(user, attr_id),
  'goods/specificationsValAdd': ({ attr_id, attr_value }, { user }) =>
    specValue(onlineShopOf(user).id, nameOf(attr_id), attr_value.trim() || refuse('请输入规格值')).id,
} satisfies Partial<BusinessHandlers>
