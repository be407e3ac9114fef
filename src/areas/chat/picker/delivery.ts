import { useTimeoutFn } from '@vueuse/core'
import { computed } from 'vue'
import { useSubmit } from '@/common/data/submit'
import { im, type Message } from '@/common/im'
import { loading, toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { usePage } from '@/kit/pages'
import type { ChatTarget } from '../messages/api'
import { conversationIdOf } from '../messages/make'
import type { Outgoing } from './outgoing'

/** Sends to the picker's targets, and closes the page once all have their message. */
export function useDelivery() {
  const page = usePage()
  const closeSoon = useTimeoutFn(() => page.close(), 1000, { immediate: false })
  /** By conversation. Another try takes the same message, so nobody gets it twice. */
  const made = new Map<string, Message>()

  async function deliver(message: Message) {
    try {
      if (message.status !== 'success') publish('collectFoward', await im.sendMessage(message))
      return true
    } catch (error) {
      toast((error as Error).message)
      return false
    }
  }

  async function sendToAll({ prepare }: Outgoing, targets: ChatTarget[]) {
    const make = prepare ? await prepare() : '获取分享参数失败'
    if (typeof make !== 'function') return toast(make)
    for (const target of targets)
      if (!made.has(conversationIdOf(target))) made.set(conversationIdOf(target), await make(target))
    const results = await Promise.all(targets.map(target => deliver(made.get(conversationIdOf(target))!)))
    if (results.includes(false)) return
    toast('已发送')
    if (page.isOnTop) closeSoon.start()
  }

  const { submit: send, busy } = useSubmit(async (outgoing: Outgoing, targets: ChatTarget[]) => {
    if (!outgoing.isForward) return sendToAll(outgoing, targets).finally(loading('发送中'))
    // After a reload there is no conversation below that holds the messages.
    if (!page.below) return toast('请返回重新选择要转发的消息')
    publish(
      'forwardMessage',
      targets.map(({ account, type }) => ({ account, type })),
    )
    await page.close()
  })

  return { send, isBusy: computed(() => busy.value || closeSoon.isPending.value) }
}
