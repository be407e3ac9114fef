/*
 * Merges the handlers of five reading sections into one object; on an equal key the later spread
 * wins.
 */
import { bookActions } from './books'
import { commentActions } from './comments'
import { headlineActions } from './headlines'
import { storyActions } from './stories'
import { studyActions } from './study'

export const reading = {
  ...bookActions,
  ...commentActions,
  ...headlineActions,
  ...storyActions,
  ...studyActions,
}
