import type { Id } from '@/config/request'
import { isTextOrNumber, listOf, optional, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import type { SpecPair } from '../api'
import { entriesOf, keyOf, type Combination } from '../combinations/rows'
import { parseList } from '../jsonText'
import { combinationOf, isSkuRows } from './skuRows'

const records = optional(listOf(recordWith()))
export const isInventory = recordWith({
  detail: recordWith({
    data: recordWith({ goods_sku: listOf(recordWith()) }),
    spec_id_arr: records,
    sku: records,
    combination_attr: records,
  }),
})

export const valueIdsOf = ({ gav_id }: SpecPair) =>
  typeof gav_id === 'string' ? parseList<Id>(gav_id, isTextOrNumber) : gav_id

export function blankRowOf(pair: SpecPair): Combination {
  const valueIds = valueIdsOf(pair)
  return { key: keyOf(valueIds), title: `${pair.attr_name} ${pair.attr_value}`, valueIds, ...entriesOf() }
}

/** What the detail page has saved in this pass, also for pairs that have gone since. */
export const savedRows = () => (storage.get('sku', isSkuRows) ?? []).map(row => combinationOf(row, row.img_key))
