/*
 * Collects the chats a message can go to, from recent conversations, friends and groups, and keeps
 * the user's choice among them. The three sources are turned into the same row shape, and rows are
 * compared by conversation id, never by object. So a chat ticked in a search result is also ticked
 * in the recent list.
 */
import { computed, reactive, ref, shallowReactive, type Ref } from 'vue'
import { matches } from '@/common/data/matches'
import { useRecord } from '@/common/data/record'
import { im, type Conversation, type Friend, type Group } from '@/common/im'
import { useFriendList } from '@/common/im/friendList'
import { asReply } from '@/common/im/replies'
import { TXIM } from '@/common/tim'
import type { ChatTarget } from '../messages/api'
import { conversationIdOf } from '../messages/make'

export interface NamedTarget extends ChatTarget {
  title: string
  avatar: string
}

const fromFriend = ({ remark, profile }: Pick<Friend, 'remark' | 'profile'>): NamedTarget => ({
  type: 'c2c',
  account: profile.userID,
  title: remark || profile.nick,
  avatar: profile.avatar,
})
const fromGroup = ({ groupID, name, avatar }: Pick<Group, 'groupID' | 'name' | 'avatar'>): NamedTarget => ({
  type: 'group',
  account: groupID,
  title: name,
  avatar,
})
/**
 * Gives one row or an empty array, which `flatMap` drops. Groups pass only with the subtype
 * `Public`, and the `administrator` account is left out.
 */
function fromConversation({ userProfile: profile, groupProfile, subType, remark }: Conversation) {
  if (groupProfile) return subType === 'Public' ? fromGroup(groupProfile) : []
  return profile && profile.userID !== 'administrator' ? fromFriend({ remark, profile }) : []
}

/** In the order of the first reading, so that no row moves under the finger. Further chats come at the end. */
function useRecentChats() {
  const connection = useRecord(() => asReply(im.getConversationList()), { once: true, silent: true, duringSlide: true })
  im.on('ready', connection.retry)
  // Vue hands the getter its previous result as `before`. Known rows keep their place, and also
  // their old title and avatar; only unknown chats are appended. With `before` A, B and
  // conversations now C, B, A the result is A, B, C.
  const chatList = computed<NamedTarget[] | undefined>((before = []) => {
    if (!connection.data) return undefined
    const known = new Set(before.map(conversationIdOf))
    return [...before, ...im.conversations.flatMap(fromConversation).filter(chat => !known.has(conversationIdOf(chat)))]
  })
  return { connection, chatList }
}

/** Whom the picker offers, and who is chosen. */
export function useTargets() {
  // The login is started but not awaited, so the first readings may come too early; the retries at
  // `ready` make up for that.
  void TXIM.login()
  const { connection, chatList } = useRecentChats()
  const friends = useFriendList()
  const mailList = computed(() => friends.data?.map(fromFriend))
  const groups = useRecord(() => asReply(im.getGroupList()), { once: true, silent: true })
  im.on('ready', groups.retry)
  const groupList = computed(() => groups.data?.map(fromGroup))

  const keyword = ref('')
  // An empty keyword or a list that hasn't loaded gives an empty result, not the whole list.
  const search = (list: Ref<NamedTarget[] | undefined>) =>
    computed(() => (keyword.value && list.value?.filter(({ title }) => matches(keyword.value, title))) || [])

  const checked = shallowReactive(new Map<string, NamedTarget>())
  const isChecked = (target: ChatTarget) => checked.has(conversationIdOf(target))
  // `delete` returns true only if the chat was chosen, so `set` runs just for one that wasn't.
  const toggle = (target: NamedTarget) =>
    checked.delete(conversationIdOf(target)) || checked.set(conversationIdOf(target), target)
  /** Recent chats in the order of their list, then those that were only found by a search. */
  const checkedTargets = computed(() => {
    const ids = new Set(checked.keys())
    const inOrder = [...(chatList.value ?? []).filter(chat => ids.has(conversationIdOf(chat))), ...checked.values()]
    // A `Map` keeps the place of a key's first entry. With recent chats A, B and the choice C,
    // then B, `inOrder` is B, C, B and the result B, C.
    return [...new Map(inOrder.map(target => [conversationIdOf(target), target])).values()]
  })

  return reactive({
    /** Tells why there is no `chatList`. */
    connection,
    chatList,
    keyword,
    mailSearchList: search(mailList),
    groupSearchList: search(groupList),
    checkedTargets,
    isChecked,
    toggle,
  })
}
