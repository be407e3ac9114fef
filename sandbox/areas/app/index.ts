/*
 * Merges four groups of app-wide actions into one object of handlers.
 */
import { qrcodeActions } from './qrcode'
import { scanActions } from './scan'
import { startActions } from './start'
import { uploadActions } from './uploads'

export const appServices = {
  ...qrcodeActions,
  ...scanActions,
  ...startActions,
  ...uploadActions,
}
