import type { Preset } from '../../sandbox'
import { startIn } from '../../sandbox/areas/merchant/shops'
import { nextCall } from '../support/presets'
import { openInOnlineShop } from './shop/support'

/** Opens a page under `pages/business/` in the online shop of 13800000004, or in his store. */
export const inOnlineShop = (page: string, prepare?: () => unknown) => openInOnlineShop(page, { prepare })
export const inStore = (page: string, prepare?: () => unknown) =>
  openInOnlineShop(page, { stored: startIn(7, 2), prepare })

/** What the host does with the next call of an action. It refuses with 400, since a report is accepted with code 0. */
export const nextShopCall = (action: string, outcome: Partial<Preset>) => nextCall(action, { code: 400, ...outcome })
