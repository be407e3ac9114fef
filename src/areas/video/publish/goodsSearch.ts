import { ref } from 'vue'
import type { FoundGoods } from '@/areas/mall/search/api'
import { usePagedList, type ListReply } from '@/common/data/list'
import { request } from '@/config/request'
import { isText, isTextOrNumber, listOf, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'

const searchGoods = (page: number, keyword: string) =>
  request(
    'index/search_list',
    { searchtype: 1, keyword, cate_id: 0, order: 'recommend', sort: 'asc', page },
    { method: 'GET' },
  ) as Promise<ListReply<FoundGoods>>

/** The goods picker's search. It goes on where `save` left it, until `forgetGoodsSearch`. */
export function useGoodsSearch() {
  const keyword = ref(storage.get('videoKeyword', isText) ?? '')
  const list = usePagedList(searchGoods, { once: true, word: keyword, immediate: false, key: row => row.g_id })

  const rows = storage.get('goodsList', listOf(recordWith({ g_id: isTextOrNumber, thumb: isText })))
  const page = storage.get('page', Number.isInteger)
  if (rows && page) list.restore({ rows, page, word: keyword.value, isEnded: storage.get('load') === 'no-more' })

  function save() {
    const { rows, page, word, isEnded } = list.snapshot()
    storage.set('page', page)
    storage.set('videoKeyword', word)
    storage.set('load', isEnded ? 'no-more' : 'more')
    storage.set('goodsList', rows)
  }
  return { keyword, list, save, seach: () => keyword.value && list.reset() }
}

export function forgetGoodsSearch() {
  for (const key of ['page', 'videoKeyword', 'load', 'goodsList'] as const) storage.remove(key)
}
