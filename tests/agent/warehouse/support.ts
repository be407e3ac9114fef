import { items, stockOf } from '../../../sandbox/areas/agent/warehouse/stock'
import { openApp } from '../../support/app'

const agent = '13800000003'

/** A page of the agent's warehouse, such as "outGoods" with "&gid=1". */
export const openWarehouse = (page: string, query = '', options: Parameters<typeof openApp>[1] = {}) =>
  openApp(`#/pages/house/${page}?hid=12${query}`, { as: agent, ...options })

export const stockAtHost = (item: number) => stockOf(items.get(item)!)

export const buttonsOf = (card: HTMLElement) =>
  [...card.querySelectorAll('footer button')].map(({ textContent }) => textContent!.trim()).join(' ')
