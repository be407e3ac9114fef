import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { im, type Group, type Message, type User } from '@/common/im'
import { request } from '@/config/request'
import { session } from '@/config/session'
import { modal, toast } from '@/kit/dialogs'
import { listen } from '@/kit/events'
import { onShow, openPage, usePage } from '@/kit/pages'
import type { ChatTarget } from '../messages/api'
import { makeMessage } from '../messages/make'
import { useSend } from './send'

/** The other side of a conversation, and all that differs between one person and a group. */
export interface Partner {
  readonly target: ChatTarget
  /** The peer's nickname, or the group's name. */
  readonly name: string
  /** Of a merged record of this conversation. */
  readonly bundleTitle: string
  /** Who stands on the favourite of a merged record. */
  readonly bundleAuthor: { avatar: string; nickname: string }
  /** Only of a group. */
  readonly group?: { readonly memberCount: number; readonly isSilence: boolean; readonly isShowDot: boolean }
  openSettings(): unknown
}

export const openChatSet = (imAccount: string) => openPage('pages/chat/mail/userinfo', { imAccount })

/** One person. Without an account the page goes back. */
export function usePeer(chatUsername: string | undefined): Partner | undefined {
  const page = usePage()
  if (!chatUsername) return void page.close()
  const chatUser = shallowRef<User>()

  onShow(async () => {
    try {
      const userIDList = [chatUsername]
      const [friend] = await im.getFriendProfile({ userIDList })
      const profile = friend?.profile ?? (await im.getUserProfile({ userIDList }))[0]
      if (!profile) return page.shown && toast('获取好友信息失败')
      chatUser.value = profile
      page.setTitle(friend?.remark || profile.nick)
    } catch (error) {
      if (page.shown) toast((error as Error).message)
    }
  })

  const name = computed(() => chatUser.value?.nick ?? '')
  return reactive({
    target: { account: chatUsername, type: 'c2c' } as const,
    name,
    bundleTitle: computed(() => `${session.user?.nickname ?? ''}与${name.value}的聊天记录`),
    bundleAuthor: computed(() => ({ avatar: chatUser.value?.avatar ?? '', nickname: name.value })),
    openSettings: () => openChatSet(chatUsername),
  })
}

const shortened = (name: string) => ([...name].length > 6 ? `${[...name].slice(0, 6).join('')}...` : name)

/** A group. Without an id the page says so and stays empty. */
export function useGroup(groupId: string | undefined, { fullName = false } = {}): Partner | undefined {
  const page = usePage()
  if (!groupId) return void modal({ title: '错误', content: '缺少群聊信息', ok: '好的', cancel: false })
  const target = { account: groupId, type: 'group' } as const
  const groupInfo = shallowRef<Group>()
  const isSilence = ref(false)
  const isShowDot = ref(false)

  async function getGroupInfo() {
    const group = await im.getGroupProfile({ groupID: target.account })
    groupInfo.value = group
    page.setTitle(`${fullName ? group.name : shortened(group.name)}(${group.memberCount})`)
    isSilence.value = (group.selfInfo?.muteUntil ?? 0) > Date.now() / 1000
    const { code, data } = await request('chat_group/show', { gid: target.account }, { isReturn: 1 })
    const role = group.selfInfo?.role
    if (code === 200) isShowDot.value = Number(data?.apply_count) > 0 && (role === 'owner' || role === 'admin')
  }
  // After a failure the title, the mute bar and the dot stay as they were.
  onShow(() => getGroupInfo().catch(() => {}))
  im.on('ready', () => groupInfo.value || getGroupInfo().catch(() => {}))
  sendCardsOfOtherPages(target)

  return reactive({
    target,
    name: computed(() => groupInfo.value?.name ?? ''),
    bundleTitle: '群聊的聊天记录',
    bundleAuthor: computed(() => ({ avatar: session.user?.avatar ?? '', nickname: session.user?.nickname ?? '' })),
    group: { memberCount: computed(() => groupInfo.value?.memberCount ?? 0), isSilence, isShowDot },
    openSettings: () => openPage('pages/chat/groupChat/groupInfo', { groupId }),
  })
}

/** One entry for each open group conversation, the uppermost last. */
const openGroups: ChatTarget[] = []

/** The pages of relay lists and votes hand their card to the conversation that opened them: the uppermost one. */
function sendCardsOfOtherPages(target: ChatTarget) {
  const sendMsg = useSend()
  openGroups.push(target)
  onScopeDispose(() => openGroups.splice(openGroups.indexOf(target), 1))
  const sendIfUppermost = (make: () => Message) => openGroups.at(-1) === target && sendMsg(make())
  for (const event of ['long', 'longSearch'] as const)
    listen(event, relay => sendIfUppermost(() => makeMessage.long(target, relay)))
  for (const event of ['vote', 'voteSearch'] as const)
    listen(event, vote => sendIfUppermost(() => makeMessage.vote(target, vote)))
}
