import { throttle } from '@/common/app/timers'
import { publish } from '@/kit/events'
import { storage } from '@/kit/storage'
import { im, type Message } from '.'
import { TXIM } from '../tim'
import { getMailData } from './counts'

declare module '@/kit/events' {
  interface Events {
    /** The host has confirmed a payment, and its flag has turned 1. */
    paymentConfirmed: 'meetPayState' | 'trainPayState'
  }
}
declare module '@/kit/storage' {
  interface Stored {
    /** 1: the host has confirmed a payment. The paying page resets it to 0 first. */
    meetPayState: 0 | 1
    trainPayState: 0 | 1
  }
}

/* Handles chat events app-wide, whichever page is open. */

const administrator = 'C2Cadministrator'
/** Control messages that live rooms send to single users. They are deleted on arrival. */
const signals = ['siliao', 'outroom', 'inviteLm', 'closeLive']
const flags = { 'activity.sign.pay_ok': 'meetPayState', 'activity_tc.sign.pay_ok': 'trainPayState' } as const

const isTransient = (message: Message) =>
  message.conversationType === 'C2C'
    ? message.type === 'TIMCustomElem' && signals.includes(message.payload.data)
    : message.type === 'GroupTip'

let confirmedAt = 0
function confirm(data: string, time: number) {
  confirmedAt = time
  try {
    const flag = flags[JSON.parse(data)?.source as keyof typeof flags]
    if (!flag) return
    storage.set(flag, 1)
    publish('paymentConfirmed', flag)
  } catch {
    // not JSON, so not a payment notice
  }
}

im.on('received', messages => {
  const transient = messages.filter(isTransient)
  // Pages still receive them in this tick, before the deletion is confirmed.
  if (transient.length) void im.deleteMessage(transient)
  for (const { conversationID, type, payload, time } of messages)
    if (conversationID === administrator && type === 'TIMCustomElem') confirm(payload.data, time)
})

// No list shows the notices' conversation, so nothing else would mark them read.
im.on('conversations', all => {
  const unread = all.find(({ conversationID, unreadCount }) => conversationID === administrator && unreadCount)
  if (!unread) return
  const { lastMessage } = unread
  // The phone may have ended the app behind WeChat: what came meanwhile isn't "received". Only once, or it would confirm
  // the next payment too.
  if (lastMessage?.type === 'TIMCustomElem' && lastMessage.lastTime > confirmedAt)
    confirm(lastMessage.payload.data, lastMessage.lastTime)
  void im.setMessageRead({ conversationID: administrator })
})

// Nothing announces a new system notice, so chat activity is the occasion to count those too.
im.on(
  'unread',
  throttle(() => TXIM.getChatDot(), 1000),
)
im.on('friends', getMailData)
im.on('notReady', () => TXIM.login())
