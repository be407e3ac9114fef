import { computed, reactive, toRef } from 'vue'
import { im } from '.'
import { useRecord } from '../data/record'
import { asReply } from './replies'

/** The user's friends, as a record. Only the first page to need them waits; on a slow line `data` then grows for a while. */
export function useFriendList() {
  const first = useRecord(() => asReply(im.getFriendList()), { once: true, silent: true })
  im.on('ready', first.load)
  return reactive({ data: computed(() => first.data && im.friends), failed: toRef(first, 'failed'), load: first.load })
}
