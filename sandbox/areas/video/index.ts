/*
 * Merges the actions for comments, creators and watching into one map.
 */
import { commentActions } from './comments'
import { creatorActions } from './creator'
import { watchingActions } from './watching'

export const video = { ...commentActions, ...creatorActions, ...watchingActions }
