import { useTimestamp } from '@vueuse/core'
import { computed, reactive, watch, watchEffect } from 'vue'
import { useRecord } from '@/common/data/record'
import { im, ImError } from '@/common/im'
import { asReply } from '@/common/im/replies'
import { session } from '@/config/session'
import { modal } from '@/kit/dialogs'
import { openPage, usePage } from '@/kit/pages'
import { sendCardsOfOtherPages } from '../groups/cards'
import { useGroup } from '../groups/group'
import type { ChatTarget } from '../messages/api'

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

/** Opens the card of the person with this account. */
export const openChatSet = (imAccount: string) => openPage('pages/chat/mail/userinfo', { imAccount })

async function readPeer(account: string) {
  const userIDList = [account]
  const [friend] = await im.getFriendProfile({ userIDList })
  const userProfile = friend?.profile ?? (await im.getUserProfile({ userIDList }))[0]
  if (!userProfile) throw new ImError(404, '获取好友信息失败')
  return { userProfile, remark: friend?.remark }
}

/** One person. Without an account the page goes back. */
export function usePeer(chatUsername: string | undefined): Partner | undefined {
  const page = usePage()
  if (!chatUsername) return void page.close()
  const known = im.conversations.find(({ conversationID }) => conversationID === `C2C${chatUsername}`)
  const read = useRecord(() => asReply(readPeer(chatUsername)), { duringSlide: true })
  im.on('ready', read.retry)
  const peer = computed(() => read.data ?? known)
  const name = computed(() => peer.value?.userProfile?.nick ?? '')
  watchEffect(() => peer.value && page.setTitle(peer.value.remark || name.value))

  return reactive({
    target: { account: chatUsername, type: 'c2c' } as const,
    name,
    bundleTitle: computed(() => `${session.user?.nickname ?? ''}与${name.value}的聊天记录`),
    bundleAuthor: computed(() => ({ avatar: peer.value?.userProfile?.avatar ?? '', nickname: name.value })),
    openSettings: () => openChatSet(chatUsername),
  })
}

const shortened = (name: string) => ([...name].length > 6 ? `${[...name].slice(0, 6).join('')}...` : name)

/** A group. Without an id the page says so and stays empty. */
export function useGroupPartner(groupId: string | undefined, { fullName = false } = {}): Partner | undefined {
  const page = usePage()
  if (!groupId) return void modal({ title: '错误', content: '缺少群聊信息', ok: '好的', cancel: false })
  const target = { account: groupId, type: 'group' } as const
  const titleOf = (name: string) => (fullName ? name : shortened(name))
  const group = useGroup(groupId, { profile: true, record: true })
  const groupInfo = computed(() => group.profile.data)
  const known = im.conversations.find(({ conversationID }) => conversationID === `GROUP${groupId}`)
  if (known?.groupProfile) page.setTitle(titleOf(known.groupProfile.name))
  watch(groupInfo, info => info && page.setTitle(`${titleOf(info.name)}(${info.memberCount})`))
  sendCardsOfOtherPages(target)
  const now = useTimestamp({ interval: 1000 }) // a mute may end while the page is open

  return reactive({
    target,
    name: computed(() => groupInfo.value?.name ?? ''),
    bundleTitle: '群聊的聊天记录',
    bundleAuthor: computed(() => ({ avatar: session.user?.avatar ?? '', nickname: session.user?.nickname ?? '' })),
    group: {
      memberCount: computed(() => groupInfo.value?.memberCount ?? 0),
      isSilence: computed(() => (groupInfo.value?.selfInfo?.muteUntil ?? 0) > now.value / 1000),
      isShowDot: computed(() => group.hasApplications),
    },
    openSettings: () => openPage('pages/chat/groupChat/groupInfo', { groupId }, groupInfo.value),
  })
}
