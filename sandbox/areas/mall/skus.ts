import type { Sku as SkuFields, SpecGroup } from '@/areas/mall/goods/api'
import { picture } from '../../core/people'
import { yuan } from '../../core/money'
import type { Goods, Sku } from './goods'

/** What the goods page and the cart both say of a SKU. */
export const skuFields = (sku: Sku, origin: string): SkuFields => ({
  sku_price: yuan(sku.price),
  no_sku_price: yuan(sku.fullPrice),
  sku_stock: sku.stock,
  sku_thumb: picture(sku.picture, origin),
})

export const specGroups = ({ specs }: Goods): SpecGroup[] =>
  specs.map(({ name, values }) => ({
    spec_name: name,
    spec_value: values.map(({ id, text }) => ({ id, attr_value: text })),
  }))
