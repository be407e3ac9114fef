import { ref, shallowRef } from 'vue'
import { call } from './connection'
import type { FriendPage } from './contract'
import { pageReader } from './pageReader'
import type { Friend } from './types'

/** In the service's order. Empty until the first `getFriendList`. */
export const friends = shallowRef<Friend[]>([])
/** The rest of the list is still on its way. */
export const hasMoreFriends = ref(false)

let all = new Map<string, Friend>()
let firstPage: Promise<void> | undefined

const show = () => void (friends.value = [...all.values()])

const pages = pageReader(
  next => call('getFriendList', { next }),
  (page: FriendPage) => {
    for (const friend of page.friends) all.set(friend.userID, friend)
    hasMoreFriends.value = !!page.next
    show()
  },
)

/**
 * Resolves once the first page is there; `friends` then goes on growing. The list is read once: from then on the service
 * tells of each change.
 */
export async function getFriendList(): Promise<Friend[]> {
  firstPage ??= call('getFriendList', {}).then(pages.begin, error => {
    firstPage = undefined
    throw error
  })
  await firstPage
  return friends.value
}

export const resumeFriends = pages.resume

export function restartFriends() {
  if (!firstPage) return
  all = new Map()
  firstPage = undefined
  getFriendList().catch(() => {}) // the next page that needs them tries again
}

export function forgetFriends() {
  all = new Map()
  firstPage = undefined
  hasMoreFriends.value = false
  show()
}

export function updateFriends(changes: Map<string, Friend | undefined>) {
  if (!firstPage) return
  for (const [userID, friend] of changes)
    if (friend) all.set(userID, friend)
    else all.delete(userID)
  show()
}
