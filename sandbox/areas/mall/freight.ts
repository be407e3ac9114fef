import type { FreightEntry, FreightRegions } from '@/areas/merchant/goods/freight/api'
import { toCents } from '../../core/fields'
import { provinces } from '../../core/regions'
import { sum } from '../../core/rows'
import { table } from '../../core/tables'
import type { Listing } from './listing'
import { shops } from './shops'

export interface FreightTemplate {
  id: number
  shop: number
  title: string
  regions: FreightRegions
}

const remote = /西藏|新疆|青海|内蒙古/
const tooFarForFood = /西藏|新疆/

/** Every online shop starts with a template for each mix of these two. */
export const seededTemplateId = (shop: number, { isSmall = false, isPerishable = false }) =>
  shop * 10 + 1 + Number(isSmall) + 2 * Number(isPerishable)

function seed(id: number, shop: number, title: string, paid: RegExp | undefined, refused?: RegExp): FreightTemplate {
  const entries = (status: 2 | 3, fits: (name: string) => unknown, more: (name: string) => Partial<FreightEntry>) =>
    provinces()
      .filter(({ name }) => fits(name))
      .map(province => ({
        ftr_id: id * 100 + province.id / 10_000,
        ft_id: id,
        ftr_region_status: status,
        ftr_create_time: '2025-03-01 09:00:00',
        ftr_province_id: province.id,
        ftr_province_name: province.name,
        ...more(province.name),
      }))
  const fees = (name: string) => ({
    ftr_start_piece: 5,
    ftr_freight: remote.test(name) ? '16.00' : '6.00',
    ftr_add_n: 2,
    ftr_add_n_price: '3.00',
  })
  const reason = () => ({ ftr_no_distribution: '合作快递不配送该区域' })
  const regions = {
    2: entries(2, name => paid?.test(name) && !refused?.test(name), fees),
    3: entries(3, name => refused?.test(name), reason),
  }
  return { id, shop, title, regions }
}

export const freightTemplates = table<FreightTemplate>('freight templates', () => [
  ...shops
    .filter(({ type }) => type === 1)
    .flatMap(({ id: shop }) => [
      seed(seededTemplateId(shop, {}), shop, '全国包邮', undefined),
      seed(seededTemplateId(shop, { isSmall: true }), shop, '小件运费', /./),
      seed(seededTemplateId(shop, { isPerishable: true }), shop, '生鲜包邮', undefined, tooFarForFood),
      seed(seededTemplateId(shop, { isSmall: true, isPerishable: true }), shop, '生鲜小件', /./, tooFarForFood),
    ]),
  seed(25, 2, '礼盒（偏远加收）', remote, /香港|澳门|台湾/),
  { id: 26, shop: 2, title: '活动包邮', regions: [] },
])

function groupsOf({ template }: Listing) {
  const regions = freightTemplates.get(template)?.regions ?? []
  return Array.isArray(regions) ? { paid: [], refused: [] } : { paid: regions[2] ?? [], refused: regions[3] ?? [] }
}
const entryFor = (entries: FreightEntry[], province: string | undefined) =>
  entries.find(entry => entry.ftr_province_name === province)
const cents = (yuan: string | number | undefined) => toCents(yuan) || 0

export const isDeliveredTo = (one: Listing, province: string | undefined) => !entryFor(groupsOf(one).refused, province)
export const isDeliveredEverywhere = (one: Listing) => !groupsOf(one).refused.length

/** The lowest and the highest first fee among the provinces that are delivered to, in cents. */
export function freightRange(one: Listing): [lowest: number, highest: number] {
  const { paid, refused } = groupsOf(one)
  const fees = paid.map(entry => cents(entry.ftr_freight))
  if (!paid.length || paid.length + refused.length < provinces().length) fees.push(0)
  return [Math.min(...fees), Math.max(...fees)]
}

/** In cents: the first fee, and a further one for each step that is begun. Without a province, the lowest fee. */
export function freightTo(one: Listing, province: string | undefined, pieces = 1) {
  if (!province) return freightRange(one)[0]
  const entry = entryFor(groupsOf(one).paid, province)
  if (!entry) return 0
  const [further, step] = [Math.max(0, pieces - Number(entry.ftr_start_piece)), Number(entry.ftr_add_n)]
  return cents(entry.ftr_freight) + (step > 0 ? Math.ceil(further / step) * cents(entry.ftr_add_n_price) : 0)
}

/** One shop's parcel. Pieces under one template count together, and the dearest template is charged. */
export function parcelFreight(lines: { goods: Listing; count: number }[], province: string | undefined) {
  const piecesUnder = (template: number) => sum(lines, ({ goods, count }) => (goods.template === template ? count : 0))
  return Math.max(...lines.map(({ goods }) => freightTo(goods, province, piecesUnder(goods.template))))
}
