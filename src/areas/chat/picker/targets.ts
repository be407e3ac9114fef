import { computed, reactive, ref, shallowReactive, shallowRef, type Ref } from 'vue'
import { matches } from '@/common/data/matches'
import { im, type Conversation, type Friend, type Group } from '@/common/im'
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
function fromConversation({ userProfile: profile, groupProfile, remark }: Conversation) {
  if (groupProfile) return groupProfile.type === 'Public' ? fromGroup(groupProfile) : []
  return profile && profile.userID !== 'administrator' ? fromFriend({ remark, profile }) : []
}

/** Read once, so that no row moves under the finger. After a failure it is empty until the connection is back. */
function useTargetList(read: () => Promise<NamedTarget[]>) {
  const list = shallowRef<NamedTarget[]>()
  let hasFailed = false
  async function load() {
    hasFailed = false
    list.value = await read().catch(() => {
      hasFailed = true
      return []
    })
  }
  im.on('ready', () => hasFailed && load())
  void load()
  return list
}

/** Whom the picker offers, and who is chosen. */
export function useTargets() {
  void TXIM.login()
  const chatList = useTargetList(async () => (await im.getConversationList()).flatMap(fromConversation))
  const mailList = useTargetList(async () => (await im.getFriendList()).map(fromFriend))
  const groupList = useTargetList(async () => (await im.getGroupList()).map(fromGroup))

  const keyword = ref('')
  const search = (list: Ref<NamedTarget[] | undefined>) =>
    computed(() => (keyword.value && list.value?.filter(({ title }) => matches(keyword.value, title))) || [])

  const checked = shallowReactive(new Map<string, NamedTarget>())
  const isChecked = (target: ChatTarget) => checked.has(conversationIdOf(target))
  const toggle = (target: NamedTarget) =>
    checked.delete(conversationIdOf(target)) || checked.set(conversationIdOf(target), target)
  /** Recent chats in the order of their list, then those that were only found by a search. */
  const checkedTargets = computed(() => {
    const inOrder = [...(chatList.value ?? []).filter(isChecked), ...checked.values()]
    return [...new Map(inOrder.map(target => [conversationIdOf(target), target])).values()]
  })

  return reactive({
    chatList,
    keyword,
    mailSearchList: search(mailList),
    groupSearchList: search(groupList),
    checkedTargets,
    isChecked,
    toggle,
  })
}
