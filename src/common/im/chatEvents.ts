import { useThrottleFn } from '@vueuse/core'
import { storage } from '@/kit/storage'
import { im, type Message } from '.'
import { TXIM } from '../tim'

declare module '@/kit/storage' {
  interface Stored {
    /** 1: the host has confirmed a payment. Who pays sets it to 0 before. */
    meetPayState: 0 | 1
    trainPayState: 0 | 1
  }
}

/* What the app does with the chat's events, whatever page is open. */

const administrator = 'C2Cadministrator'
/** What live rooms tell single phones. It is no talk, and leaves no trace. */
const signals = ['siliao', 'outroom', 'inviteLm', 'closeLive']
const flags = { 'activity.sign.pay_ok': 'meetPayState', 'activity_tc.sign.pay_ok': 'trainPayState' } as const

const isPassing = (message: Message) =>
  message.conversationType === 'C2C'
    ? message.type === 'TIMCustomElem' && signals.includes(message.payload.data)
    : message.type === 'GroupTip'

function confirm(data: string) {
  try {
    const flag = flags[JSON.parse(data)?.source as keyof typeof flags]
    if (flag) storage.set(flag, 1)
  } catch {
    // a text that says nothing to the app
  }
}

im.on('received', messages => {
  const passing = messages.filter(isPassing)
  // The pages that act on them hear them in this very turn, before the service has answered.
  if (passing.length) void im.deleteMessage(passing)
  const notices = messages.filter(({ conversationID }) => conversationID === administrator)
  if (notices.length) void im.setMessageRead({ conversationID: administrator })
  for (const { type, payload } of notices) if (type === 'TIMCustomElem') confirm(payload.data)
})

const count = useThrottleFn(() => TXIM.getChatDot(), 1000, true)
im.on('unread', count)
im.on('friends', count)
im.on('notReady', () => TXIM.login())
im.on('ready', () => {
  // What came while the app was closed: no list shows this conversation, so nobody could read it.
  if (im.conversations.some(({ conversationID, unreadCount }) => conversationID === administrator && unreadCount))
    void im.setMessageRead({ conversationID: administrator })
})
