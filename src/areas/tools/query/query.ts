import { computed, reactive, ref } from 'vue'
import { usePagedList } from '@/common/data/list'
import { useRecord } from '@/common/data/record'
import { request } from '@/config/request'
import { loading } from '@/kit/dialogs'
import { recordWith } from '@/kit/shape'
import type { Around } from '../api'
import { useBatch } from './batch'

export type ShopQuery = ReturnType<typeof useShopQuery>

/**
 * The query tool's list: shops for a keyword, within a radius around a place. It loads nothing by itself. While it does,
 * it is empty, or with `keepsRows` as it was, under a loading mask.
 */
export function useShopQuery(keyword: () => string, around: () => Around, { keepsRows = false } = {}) {
  const settings = useRecord(() => request('search_tool/searchConf'), {
    once: true,
    immediate: false,
    duringSlide: true,
    shape: recordWith({ distance_list: Array.isArray }),
  })
  const typeArray = computed(() => settings.data?.distance_list ?? [])
  const pickedIndex = ref<number>()
  const typeArrayIndex = computed(
    () =>
      pickedIndex.value ??
      Math.max(
        0,
        typeArray.value.findLastIndex(({ name }) => name === '10公里'),
      ),
  )

  const list = usePagedList(
    (page, word) => {
      const radius = typeArray.value[typeArrayIndex.value]?.value ?? ''
      const ask = () => request('search_tool/index', { keyword: word, ...around(), page, radius })
      // Next pages load ahead of the scrolling finger, which a mask would stop.
      return keepsRows ? ask().finally(loading('加载中', page === 1)) : ask()
    },
    { once: true, word: keyword, clearFirst: !keepsRows, immediate: false, pullDown: false },
  )
  const batch = useBatch(() => list.rows)

  /** Loads page 1, after the radius options if they are still missing. */
  async function reload() {
    batch.unselectAll()
    if (!settings.data) await settings.load()
    if (settings.data) await list.reload()
  }
  function chooseRadius(index: number) {
    pickedIndex.value = index
    return reload()
  }

  return reactive({ settings, typeArray, typeArrayIndex, list, batch, reload, chooseRadius })
}
