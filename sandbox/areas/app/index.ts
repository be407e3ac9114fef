import { scanActions } from './scan'
import { startActions } from './start'
import { uploadActions } from './uploads'

export const appServices = {
  ...scanActions,
  ...startActions,
  ...uploadActions,
}
