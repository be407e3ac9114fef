import { imgUrl } from '@/common/pictures/address'
import { openPage } from '@/kit/pages'
import type { Route } from '@/routes'
import type { Category, HubItem, SearchGroup } from './api'

const fixedCategory = (type: number, name: string, picture: string): Category => ({
  id: '',
  type,
  name,
  thumb: imgUrl(`zozive_daz/static/meeting/${picture}.png`),
})
const meetings = fixedCategory(98, '市场会议', 't8')
const more = fixedCategory(99, '更多活动', 't3')
const merchantForm = fixedCategory(301, '商家数据库', 't9')

export type CategoryPlace = 'hub' | 'more'
export const categoriesOn = (place: CategoryPlace, cate_list: Category[]) =>
  place === 'hub' ? [...cate_list.slice(0, 7), meetings, more] : [merchantForm, meetings, ...cate_list]

export function openCategory({ type, id }: Category, place: CategoryPlace) {
  switch (type) {
    case 0:
      return openPage('pages/report/index', { type: id })
    case 1:
      return openPage('pages/spread/index')
    case 2:
      return openPage('pages/train/train')
    case 98:
      return openPage('pages/form/activity')
    case 99:
      return place === 'hub' && openPage('pages/activity/more')
    case 301:
      return place === 'more' && openPage('pages/form/form', { id: 301 })
  }
}

/** By an item's `type`. */
const detailRoutes: Route[] = ['pages/report/detail', 'pages/spread/detailReport', 'pages/train/detail']

export function openItem(item: HubItem) {
  const route = detailRoutes[item.type]
  if (route) void openPage(route, { id: item.id }, item)
}

/** Continues a search on the page of the group's own kind. */
export function openGroup({ id, list }: SearchGroup, k: string) {
  switch (list?.[0]?.type) {
    case 0:
      return openPage('pages/report/search', { type: id, k })
    case 1:
      return openPage('pages/spread/spreadSearch', { k })
    case 2:
      return openPage('pages/train/search', { k })
  }
}
