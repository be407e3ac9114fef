/*
 * Searches shops by keyword around a position and turns a list of shops into a spreadsheet. The
 * export works on the rows that the caller sends back, so it doesn't repeat the search.
 */
import type { Handlers } from '../../../core/handlers'
import { picture } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { keepSpreadsheet } from '../../../services/cdn/spreadsheets'
import { findShops, matchesKeyword, trades } from '../shops/shops'

export const queryActions = {
  'search_tool/catelist': () => trades.slice(0, 10).map(({ name }) => ({ name })),
  'search_tool/searchConf': () => ({
    distance_list: [1, 3, 5, 10, 20, 50].map(km => ({ name: `${km}公里`, value: km * 1000 })),
  }),
  'search_tool/index': ({ keyword, radius, ...where }) => {
    if (!keyword?.trim()) refuse('请输入关键词')
    // The radius is in metres, so '5000' means 5 km. An absent, zero or non-numeric one is
    // refused.
    return findShops(where, Number(radius) || refuse('请选择查询范围'), shop => matchesKeyword(shop, keyword))
  },
  'search_tool/exportExcel': ({ data }, { origin }) => {
    // An absent list counts as an empty one and is refused below.
    const shops: Record<'title' | 'address' | 'tel', string>[] = JSON.parse(data || '[]')
    if (!shops.length) refuse('没有可导出的数据')
    const rows = shops.map(({ title, address, tel }) => [title, address, tel])
    return { download_url: picture(keepSpreadsheet('shops', ['店铺名称', '地址', '联系电话'], rows), origin) }
  },
} satisfies Partial<Handlers>
