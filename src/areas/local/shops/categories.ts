import type { Category, ShopFilter } from '../api'

export type PickerEntry = Pick<Category, 'name' | 'path' | 'cate_id'>

export const allCategories: PickerEntry = { name: '全部分类', path: 'all', cate_id: '' }

/** Identifies an entry across the replies for different points. */
export const entryKey = ({ path, cate_id }: PickerEntry) => `${path} ${cate_id}`

// The picker and the tiles send different `source`s for one category, and the host expects both.
export const pickerFilter = ({ path, cate_id }: PickerEntry): ShopFilter => ({
  cate_id,
  source: path === 'all' ? '' : path || 'offline',
})
export function tileQuery({ name, path, cate_id }: Category) {
  if (path === 'epc') return { source: 'epc', id: '', name }
  return path === 'more' ? { source: '', id: '', name } : { source: 'offline', id: cate_id, name }
}
