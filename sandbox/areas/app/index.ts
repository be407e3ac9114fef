import { scanActions } from './scan'
import { startActions } from './start'

export const appServices = {
  ...scanActions,
  ...startActions,
}
