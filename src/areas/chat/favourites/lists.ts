/*
 * Keeps two paged lists over one request, the plain favourites and the search results, and lets
 * the keyword decide which one is on show. Typing delays the search by half a second, while
 * emptying the field clears the results at once.
 */
import { useTimeoutFn } from '@vueuse/core'
import { reactive, ref, watch } from 'vue'
import { usePagedList } from '@/common/data/list'
import { useRowSubmit } from '@/common/data/rowSubmit'
import { accepted, request } from '@/config/request'
import type { FavouriteRecord } from './api'

/** The favourites of a type (empty: all), and the results of a search among them. */
export function useFavourites(type: string) {
  const ask = (page: number, keyword: string) => request('chat_collect/index', { type, keyword, page })
  const keyword = ref('')
  const list = usePagedList(ask)
  const results = usePagedList(ask, { word: keyword, immediate: false })

  const searchTimeOut = useTimeoutFn(results.reset, 500, { immediate: false })
  watch(keyword, word => {
    // Starting again cancels the pending timer: "a" and then "ab" 300 ms later give one search,
    // 500 ms after "ab".
    if (word) return searchTimeOut.start()
    // Otherwise a pending search would still run after the clear, with an empty keyword.
    searchTimeOut.stop()
    results.clear()
  })

  /** The user sees only one of them. */
  const shown = {
    get rows() {
      return (keyword.value ? results : list).rows
    },
    get state() {
      return (keyword.value ? results : list).state
    },
    reload: () => Promise.all([list.reload(), keyword.value && results.reload()]),
  }
  const remove = useRowSubmit(
    async (favourite: FavouriteRecord) => {
      await accepted(request('chat_collect/delete', { id: favourite.id }, { isReturn: 1 }))
      // Reached only once the host has accepted; a row may be loaded in just one list.
      for (const { rows, drop } of [list, results]) if (rows.some(({ id }) => id === favourite.id)) drop(favourite)
    },
    () => shown,
  )

  return reactive({ keyword, list, results, remove })
}
