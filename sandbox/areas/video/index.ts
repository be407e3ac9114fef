import { commentActions } from './comments'
import { watchingActions } from './watching'

export const video = { ...commentActions, ...watchingActions }
