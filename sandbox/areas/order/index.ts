import type { Handlers } from '../../core/handlers'
import { orderActions } from './actions'
import { addressActions } from './addresses'
import { checkoutActions } from './checkout'
import './contacts'
import { evaluationActions } from './evaluation/actions'
import { logisticsActions } from './logistics/actions'
import { refundActions } from './refund/actions'
import { serviceActions } from './service/actions'

export const order = {
  ...addressActions,
  ...checkoutActions,
  ...orderActions,
  ...evaluationActions,
  ...logisticsActions,
  ...refundActions,
  ...serviceActions,
} satisfies Partial<Handlers>
