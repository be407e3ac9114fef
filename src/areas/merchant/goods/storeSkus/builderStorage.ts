import { uniqueBy } from '@/common/data/unique'
import { listOf } from '@/kit/shape'
import { storage } from '@/kit/storage'
import type { GoodsDetails, SpecName, SpecValue } from '../api'
import type { SkuRow } from '../handover'
import { isSkuRows } from './skuRows'
import { isSpecName, isSpecValue, readValues } from './values'

const valueKeys = ['specOneList1', 'specOneList2'] as const
/** What the builder opens with: its last save, or the SKUs of the goods that the editor has loaded. */
export const builderKeys = ['specList', 'specMainList', ...valueKeys] as const

export interface ChosenSpec {
  spec: SpecName
  values: SpecValue[]
}

export function restoreBuilder(): { specs: ChosenSpec[]; rows: SkuRow[] } {
  const rows = storage.get('specList', isSkuRows)
  if (!rows) return { specs: [], rows: [] }
  const values = valueKeys.map(key => storage.get(key, listOf(isSpecValue)))
  const specs = storage.get('specMainList', listOf(isSpecName)) ?? []
  return { rows, specs: specs.map((spec, at) => ({ spec, values: values[at] ?? [] })) }
}

export function storeBuilder(specs: ChosenSpec[], rows: SkuRow[]) {
  storage.set('specList', rows)
  storage.set(
    'specMainList',
    specs.map(({ spec }) => spec),
  )
  valueKeys.forEach((key, at) => storage.set(key, specs[at]?.values ?? []))
}

/** Stores a loaded goods' SKUs, then the values that they use. A late reply is dropped unless it `isWanted`. */
export async function seedBuilder({ spec_id_arr, sku_value }: GoodsDetails, rows: SkuRow[], isWanted: () => boolean) {
  storage.set('specList', rows)
  storage.set('specMainList', spec_id_arr)
  if (spec_id_arr.length > valueKeys.length) return
  const usedIds = new Set(sku_value.flat().map(String))
  await Promise.all(
    spec_id_arr.map(async (spec, at) => {
      const { code, data } = await readValues(spec.id)
      const used = uniqueBy(data, ({ id }) => String(id)).filter(({ id }) => usedIds.has(String(id)))
      if (code === 200 && isWanted()) storage.set(valueKeys[at]!, used)
    }),
  )
}
