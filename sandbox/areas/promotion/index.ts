import { adActions } from './ads'

export const promotion = {
  ...adActions,
}
