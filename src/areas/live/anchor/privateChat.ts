import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { usePagedList } from '@/common/data/list'
import { sendSingleMsg } from '@/common/live/signals'
import { TXIM } from '@/common/tim'
import { request } from '@/config/request'
import { toast } from '@/kit/dialogs'
import type { Room } from '../room/room'
import type { ChatPartner } from './api'

interface Thread {
  entries: { messageString: string; isSend: boolean }[]
  noRead: boolean
  /** Each partner has a draft, so that words for one never go to another. */
  chatMsg: string
}

export type PrivateChatState = ReturnType<typeof usePrivateChat>

/** The anchor's private threads with viewers. They hold what was said while the page is open. */
export function usePrivateChat(room: Room) {
  const isOpen = ref(false)
  const listed = usePagedList(page => request('chat_user/privateChatIndex', { page }), {
    immediate: false,
    pullDown: false,
    silent: true,
    stopsAtEnd: true,
  })
  /** Who has written meanwhile; the host may not list them. */
  const writers = shallowRef<ChatPartner[]>([])
  const idOf = (partner: ChatPartner) => String(partner.user_id)
  const chatList = computed(() => [
    ...new Map([...listed.rows, ...writers.value].map(one => [idOf(one), one])).values(),
  ])

  const chatMsgList = reactive(new Map<string, Thread>())
  function threadOf(partner: ChatPartner) {
    if (!chatMsgList.has(idOf(partner))) chatMsgList.set(idOf(partner), { entries: [], noRead: false, chatMsg: '' })
    return chatMsgList.get(idOf(partner))!
  }
  const isUnread = (partner: ChatPartner) => !!chatMsgList.get(idOf(partner))?.noRead

  const chatCurrentUser = shallowRef<ChatPartner>()
  const isCurrent = (partner: ChatPartner) => !!chatCurrentUser.value && idOf(partner) === idOf(chatCurrentUser.value)
  function chatListClick(partner: ChatPartner | undefined) {
    chatCurrentUser.value = partner
    if (partner) threadOf(partner).noRead = false
  }
  watch(isOpen, async open => {
    if (!open) return
    chatCurrentUser.value = undefined
    await listed.reload()
    if (!chatCurrentUser.value) chatListClick(chatList.value[0])
  })

  room.onSignal('siliao', ({ sender: { userId, nickname, avatar }, text }) => {
    if (!userId || !text) return
    const partner = { user_id: userId, nickname, avatar }
    if (!writers.value.some(one => idOf(one) === userId)) writers.value = [...writers.value, partner]
    threadOf(partner).entries.push({ messageString: text, isSend: false })
    threadOf(partner).noRead = !(isOpen.value && isCurrent(partner))
  })

  async function chatSends() {
    const partner = chatCurrentUser.value
    if (!partner) return
    const thread = threadOf(partner)
    const text = thread.chatMsg
    if (!text) return
    thread.chatMsg = ''
    const isSent = await TXIM.genAccount(partner.user_id).then(
      account => sendSingleMsg('siliao', text, account),
      () => false,
    )
    if (isSent) return void thread.entries.push({ messageString: text, isSend: true })
    thread.chatMsg = text + thread.chatMsg
    toast('发送失败')
  }

  const hasUnread = computed(() => chatList.value.some(isUnread))

  return reactive({
    isOpen,
    chatList,
    getChatList: listed.reload,
    more: listed.more,
    chatCurrentUser,
    thread: computed(() => chatCurrentUser.value && chatMsgList.get(idOf(chatCurrentUser.value))),
    hasUnread,
    isUnread,
    isCurrent,
    chatListClick,
    chatSends,
  })
}
