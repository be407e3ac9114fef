import { reactive, ref, shallowRef } from 'vue'
import { usePagedList } from '@/common/data/list'
import { defaultPoint, storedPoint, type Point } from '@/common/location/point'
import { readPosition } from '@/common/location/position'
import { request } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import type { ShopFilter } from '../api'

interface ListSettings {
  /** Where the first point comes from. */
  point: 'stored' | 'query'
  /** "required": nothing is listed before the first search. */
  word: 'none' | 'optional' | 'required'
  hasFoot: boolean
  hasEmptyState: boolean
  /** The type of shops that the map's button opens: a fixed one, or the list's own. */
  map: 'epc' | 'own' | 'none'
}

const shopLists = {
  tab: { point: 'stored', word: 'none', hasFoot: false, hasEmptyState: false, map: 'epc' },
  category: { point: 'stored', word: 'optional', hasFoot: true, hasEmptyState: true, map: 'own' },
  titled: { point: 'query', word: 'optional', hasFoot: false, hasEmptyState: false, map: 'own' },
  search: { point: 'query', word: 'required', hasFoot: true, hasEmptyState: false, map: 'none' },
} satisfies Record<string, ListSettings>

const startingPoint = () => storedPoint() ?? defaultPoint

/** The point in a page's query. A link without a usable one leads to the user's own. */
export function pointFromQuery({ lat, lan }: { lat?: string; lan?: string }): Point {
  const position = readPosition(lat, lan)
  return position ? { lat: position.latitude, lan: position.longitude, poiName: '' } : startingPoint()
}

export type Shops = ReturnType<typeof useShopList>

/** The shops around a point, page by page. `<ShopList>` renders it. The tab starts its loads itself. */
export function useShopList(kind: keyof typeof shopLists, filter: () => Partial<ShopFilter> = () => ({})) {
  const settings: ListSettings = shopLists[kind]
  const { query } = usePage()
  const point = shallowRef(settings.point === 'query' ? pointFromQuery(query) : startingPoint())
  const keyword = ref('')

  const list = usePagedList(
    (page, word) => {
      const { lan, lat } = point.value
      const { cate_id = '', source = '' } = filter()
      const sent = { lan, lat, page, cate_id, source }
      return request('nearby/shopList', settings.word === 'none' ? sent : { ...sent, keyword: word })
    },
    { once: true, word: keyword, silent: true, immediate: settings.word === 'optional' },
  )

  function search() {
    if (settings.word === 'required' && !keyword.value.trim()) return toast('请输入搜索内容')
    void list.reload()
  }
  function moveTo(next: Point) {
    point.value = next
    void list.reload()
  }
  const mapSource = () => (settings.map === 'own' ? filter().source : settings.map)

  return reactive({ settings, point, keyword, list, search, moveTo, mapSource })
}
