import { screen } from '@testing-library/dom'
import { expect, vi } from 'vitest'
import { items, stockOf } from '../../../sandbox/areas/agent/warehouse/stock'
import { isShown, openApp } from '../../support/app'

const agent = '13800000003'

/** A page of the agent's warehouse, such as "outGoods" with "&gid=1". */
export const openWarehouse = (page: string, query = '', options: Parameters<typeof openApp>[1] = {}) =>
  openApp(`#/pages/house/${page}?hid=12${query}`, { as: agent, ...options })

export const stockAtHost = (item: number) => stockOf(items.get(item)!)

/** The first card on the page that holds this text. */
export const cardWith = (text: string) =>
  vi.waitFor(() => {
    const card = screen.queryAllByRole('article').find(one => isShown(one) && one.textContent!.includes(text))
    expect(card, text).toBeDefined()
    return card!
  })

export const buttonsOf = (card: HTMLElement) =>
  [...card.querySelectorAll('footer button')].map(({ textContent }) => textContent!.trim()).join(' ')
