import { commentActions } from './comments'

export const reading = {
  ...commentActions,
}
