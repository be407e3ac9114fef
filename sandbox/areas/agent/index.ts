import type { Handlers } from '../../core/handlers'
import { warehouseActions } from './warehouse'

export const agent = {
  ...warehouseActions,
} satisfies Partial<Handlers>
