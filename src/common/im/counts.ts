import { computed, reactive, ref, watch } from 'vue'
import { request } from '@/config/request'
import { listen } from '@/kit/events'
import { tabBar } from '@/kit/pages'
import { im } from '.'
import { useRecord } from '../data/record'
import { asReply } from './replies'

const chatTabIndex = 2
const countOnly = { silent: true, immediate: false }

/** The host sends counts as numbers or as texts. */
export const toCount = (value: unknown) => Math.max(0, Number(value) || 0)

const summary = useRecord(() => request('notify/home'), countOnly)
const friendRequests = useRecord(() => asReply(im.getFriendApplicationList()), countOnly)
const findCount = ref(0)

/** Every number on the chat tab. A count that can't be read again keeps its value. */
export const counts = reactive({
  /** The summary of the system notices. */
  systemMessage: computed(() => summary.data),
  /** Unread messages and notices. */
  unreadCount: computed(() => toCount(summary.data?.unread_count) + im.getTotalUnreadMessageCount()),
  /** Unread friend requests. */
  newFriendCount: computed(() => toCount(friendRequests.data?.unreadCount)),
  /** New likes and comments on the user's moments. */
  findCount,
})

/** Reads the notices' summary again. Unread messages are counted as they arrive. */
export const getUnreadCount = summary.load
/** Counts the friend requests again. */
export const getMailData = friendRequests.load
export const setFindCount = (count: unknown) => void (findCount.value = toCount(count))

// The badge on the app's tab bar leaves the moments out. It waits for all its parts, so that it doesn't count up.
watch(
  () => summary.data && friendRequests.data && counts.unreadCount + counts.newFriendCount,
  sum => tabBar.badge(chatTabIndex, sum ? String(sum) : undefined),
)

listen('loggedOut', () => {
  summary.data = friendRequests.data = undefined
  findCount.value = 0
})
