import type { Handlers } from '../../core/handlers'
import { orderActions } from './actions'
import { addressActions } from './addresses'
import { checkoutActions } from './checkout'
import './contacts'

export const order = { ...addressActions, ...checkoutActions, ...orderActions } satisfies Partial<Handlers>
