import { toCents } from '../../../core/fields'
import type { Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { services } from '../../local/services'
import { freightTemplates } from '../../mall/freight'
import { goods, type Goods } from '../../mall/goods'
import type { Listing } from '../../mall/listing'
import type { Shop } from '../../mall/shops'
import { shopsOf } from '../shops'

type Id = string | number | undefined

/** The points shop and the partners' zone are the platform's to manage. */
const isManaged = (one: Goods) => one.source === 'mall' && one.status !== 'erased'

function owned<One extends Goods>(user: Person, one: One | undefined) {
  return one && isManaged(one) && shopsOf(user).some(({ id }) => id === one.shop) ? one : refuse('商品不存在')
}
/** The goods with this id, if one of the user's shops sells it; any other id is refused. */
export const ownGoods = (user: Person, id: Id) => owned(user, goods.get(id))
export const ownService = (user: Person, id: Id) => owned(user, services.get(id))

export const ownTemplate = (shop: number, id: Id) =>
  freightTemplates.find(one => one.shop === shop && String(one.id) === String(id)) ?? refuse('运费模板不存在')

/** A shop's goods or services of one status, the newest first. */
export const withStatus = <One extends Goods>(all: One[], shop: Shop, status: string) =>
  all
    .filter(one => one.shop === shop.id && isManaged(one) && String(one.status) === status)
    .toSorted((a, b) => b.createdAt - a.createdAt || a.id - b.id)

export function checkNotGivenAway({ giveaway }: Listing) {
  if (giveaway === 1 || giveaway === 2) refuse('免费领中的商品不能进行此操作')
}

/** The statuses from which a merchant may move goods to each status. On sale only through the review, or back again. */
const reachableFrom: Record<number, Listing['status'][]> = { 4: [2], 2: [4], 6: [4, 2], 5: [4, 2, 6] }

/** Changes the status of all, or of none. */
export function moveTo(status: string | number, ...all: Listing[]) {
  const target = Number(status) as 2 | 4 | 5 | 6
  for (const one of all) {
    if (!reachableFrom[target]?.includes(one.status)) refuse('商品状态已变化，请刷新后重试')
    if (target === 2 || target === 5) checkNotGivenAway(one)
  }
  for (const one of all) Object.assign(one, { status: target }, target === 4 && { listedAt: Date.now() })
}

/** Moves goods to the bin, and erases those that are in it. */
export function remove(...all: Listing[]) {
  all.forEach(checkNotGivenAway)
  for (const one of all) one.status = one.status === 0 ? 'erased' : 0
}

type Typed = string | number | null | undefined
export const stockFrom = (typed: Typed) =>
  /^\d{1,8}$/.test(String(typed)) ? Number(typed) : refuse('请输入正确的库存')
export const centsFrom = (typed: Typed) =>
  /^\d{1,8}(\.\d{1,2})?$/.test(String(typed)) ? toCents(typed) : refuse('请输入正确的价格')
