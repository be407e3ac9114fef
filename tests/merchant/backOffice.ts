import { presets, type Preset } from '../../sandbox'
import { startIn } from '../../sandbox/areas/merchant/shops'
import { openApp } from '../support/app'

const as = '13800000004'

/** Opens a page under `pages/business/` in the online shop of 13800000004, or in his store. */
export const inOnlineShop = (page: string, prepare?: () => unknown) =>
  openApp(`#/pages/business/${page}`, { as, stored: startIn(2, 1), prepare })
export const inStore = (page: string, prepare?: () => unknown) =>
  openApp(`#/pages/business/${page}`, { as, stored: startIn(7, 2), prepare })

/** What the host does with the next call of an action. */
export const nextCall = (action: string, outcome: Partial<Preset>) =>
  presets.add({ action, does: 'code', code: 400, msg: '', ms: 0, times: 1, ...outcome })
