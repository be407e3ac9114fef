import { shallowReactive } from 'vue'
import { request, Unanswered } from '@/config/request'
import { toast } from '@/kit/dialogs'
import type { Region } from './api'

/** Province, city and district, as far as they are chosen: none to three entries. */
export type RegionPath = readonly Pick<Region, 'id' | 'name'>[]
export type RegionLists = ReturnType<typeof useRegionLists>

/** What a filtered list sends. A level without a choice is empty. */
export const regionIds = ([province, city, district]: RegionPath) => ({
  province_id: province?.id ?? ('' as const),
  city_id: city?.id ?? ('' as const),
  district_id: district?.id ?? ('' as const),
})

interface RegionListOptions {
  tellsRefusal?: boolean
  base?: 'second'
}

/**
 * The regions of a page's pickers. Each list is asked for once, the provinces right away. Lists are kept by their parent,
 * so a late reply can't put one province's cities under another.
 */
export function useRegionLists({ tellsRefusal = false, base }: RegionListOptions = {}) {
  const lists = shallowReactive(new Map<number | '', Region[] | 'loading' | 'failed'>())
  const parentId = (path: RegionPath) => path.at(-1)?.id ?? ''
  const under = (path: RegionPath) => lists.get(parentId(path))

  async function read(path: RegionPath) {
    const pid = parentId(path)
    lists.set(pid, 'loading')
    try {
      const level = (path.length + 1) as 1 | 2 | 3
      const { code, msg, data } = await request('cart/getAreaDatas', { pid, level }, { isReturn: 1, base })
      lists.set(pid, code === 200 ? (data ?? []) : 'failed')
      if (code !== 200 && tellsRefusal) toast(msg)
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
      lists.set(pid, 'failed')
    }
  }

  const readings = new Map<number | '', Promise<void>>()
  /** Resolves when the regions under `path` are there or have failed. Asks for them unless they are there or on their way. */
  function load(path: RegionPath) {
    const pid = parentId(path)
    if ((lists.get(pid) ?? 'failed') === 'failed') readings.set(pid, read(path))
    return readings.get(pid)
  }

  void load([])
  return { under, load }
}
