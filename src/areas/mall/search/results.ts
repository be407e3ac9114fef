import { reactive, ref } from 'vue'
import { usePagedList, type PagedListOf } from '@/common/data/list'
import { useSearchHistory } from '@/common/data/searchHistory'
import type { MallGoods } from '@/common/goods/api'
import type { Sort } from '@/components/search/SortBar.vue'
import { request, type PageOf, type Reply } from '@/config/request'
import { publish } from '@/kit/events'
import { usePage } from '@/kit/pages'
import type { FoundShop, SearchFilter, SearchRequest } from './api'

export const GOODS = 1
export const SHOPS = 2

/** The results of one tab. Its next pages go on with the request that it was last searched with. */
function useResults<Row>() {
  let searched: SearchRequest
  const list: PagedListOf<Row> = usePagedList(
    page =>
      request('index/search_list', { ...searched, page }, { method: 'GET' }) as Promise<Reply<{ reply: PageOf<Row> }>>,
    { once: true, immediate: false, pullDown: false, silent: true },
  )
  function search(fields: SearchRequest) {
    searched = fields
    return list.reset()
  }
  return { list, search }
}

/** The mall's search: what is asked for, and the goods or shops found. */
export function useSearch(onLoad: () => void) {
  const { query } = usePage<'pages/seach/seach'>()
  const source = query.source || '1'
  const history = useSearchHistory('history')

  const keyword = ref(query.keyword ?? '')
  const searchtype = ref(Number(query.searchtype) === SHOPS ? SHOPS : GOODS)
  const sort = ref<Sort<SearchRequest['order']>>({ key: 'recommend', direction: 'asc' })
  const filter = ref<SearchFilter>({ type: '', service: '', section: '' })
  /** What the opener narrowed the search to; a typed search lifts it. */
  let scope = { cate_id: query.cate_id || '0', selective: query.selective || '0' }

  const goods = useResults<MallGoods>()
  const shops = useResults<FoundShop>()
  /** The tab of the last search: the rows of the other are of an older one. */
  const searchedTab = ref<number>()

  function load() {
    if (!keyword.value && scope.selective !== '2') return
    const isForShops = searchtype.value === SHOPS
    const { key, direction } = sort.value
    searchedTab.value = searchtype.value
    onLoad()
    void (isForShops ? shops : goods).search({
      searchtype: isForShops ? 2 : source === '1' ? 1 : 3,
      keyword: keyword.value,
      order: key,
      sort: key === 'price' ? direction : '',
      ...scope,
      ...filter.value,
    })
  }
  function searchTyped() {
    if (!keyword.value) return
    scope = { cate_id: '0', selective: '0' }
    history.add(keyword.value)
    publish('update-history', keyword.value)
    load()
  }

  load()
  return reactive({
    source,
    keyword,
    searchtype,
    searchedTab,
    sort,
    filter,
    goods: goods.list,
    shops: shops.list,
    load,
    searchTyped,
  })
}
