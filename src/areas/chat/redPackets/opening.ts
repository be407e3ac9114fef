/*
 * Leads from the tap on a packet's card to its record page. `openRedEnvelope` asks the host for
 * the packet's state and goes either straight to the record or to a popup; from there `openRedBag`
 * claims the packet, marks the card, posts the notice and opens the record. `tapped` carries the
 * packet between these steps, so it must be set before `openRedBag` or `toRecord` runs.
 */
import { reactive, ref, shallowRef, type InjectionKey } from 'vue'
import { useOpening, useSubmit } from '@/common/data/submit'
import type { Message } from '@/common/im'
import { Unanswered } from '@/config/request'
import { session } from '@/config/session'
import { toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { useSend } from '../conversation/send'
import type { ChatTarget } from '../messages/api'
import { conversationTypeOf, makeMessage } from '../messages/make'
import { packetActions, type PacketView } from './actions'
import { setRedStatus } from './marks'

export type RedPackets = ReturnType<typeof useRedPackets>
/** Cards are virtual rows, so what they open belongs to the page. */
export const redPacketsKey: InjectionKey<RedPackets> = Symbol('redPackets')

interface Tapped {
  currentMsg: Message
  redId: string
  redData: PacketView
}

/** Opens and claims the packets of one conversation. */
export function useRedPackets(target: ChatTarget) {
  const page = usePage()
  const actions = packetActions[conversationTypeOf(target)]
  const tapped = shallowRef<Tapped>()
  const isPopupOpen = ref(false)
  const sendMsg = useSend()

  function toRecord() {
    const { currentMsg, redId } = tapped.value!
    isPopupOpen.value = false
    return page.open(actions.details, { redId, msgTypes: currentMsg.flow === 'out' ? 1 : 2 })
  }

  const { submit: openRedEnvelope } = useOpening(async (currentMsg: Message, redId: string) => {
    // A running claim ends in `toRecord`, which reads `tapped`. Another card tapped meanwhile
    // would replace it, and the wrong record would open.
    if (redAnimate.value) return
    const redData = await actions.inspect(redId, currentMsg.flow === 'out')
    if (!redData) return
    tapped.value = { currentMsg, redId, redData }
    // Not awaited: the mark is only a note on the card, and `setRedStatus` deals with a failed
    // change itself.
    if (redData.mark) void setRedStatus(currentMsg, redData.mark)
    if (redData.leadsTo === 'details') await toRecord()
    else isPopupOpen.value = page.isOnTop
  })

  function sendClaimNotice({ currentMsg, redId }: Tapped, isOver?: boolean) {
    const parties = { send: currentMsg.from, receive: session.user?.im ?? '', sendNick: currentMsg.nick }
    void sendMsg(makeMessage.redTips(target, redId, { ...parties, isOver }))
  }

  /** Without an answer the packet's state tells: no later tap would mark the card or tell the sender. */
  async function claim({ currentMsg, redId }: Tapped) {
    try {
      return await actions.claim(redId)
    } catch (error) {
      // Only this case leaves open whether the claim went through. Other errors pass on, as does
      // this one unless the packet's state now leads to the details.
      if (!(error instanceof Unanswered && error.why === 'failed')) throw error
      const state = await actions.inspect(redId, currentMsg.flow === 'out')
      if (state?.leadsTo !== 'details') throw error
      // Stands in for the lost answer so that the caller goes on as after a normal claim. `isOver`
      // stays undefined, since only that answer carried it.
      return { code: 200, msg: '' }
    }
  }

  const { submit: openRedBag, busy: redAnimate } = useSubmit(async () => {
    // Held in a constant, so the claim, the mark and the notice all concern the same packet.
    const packet = tapped.value!
    const { code, msg, isOver } = await claim(packet).finally(() => (isPopupOpen.value = false))
    if (code !== 200) return toast(msg, { mask: true })
    void setRedStatus(packet.currentMsg, 'receive')
    sendClaimNotice(packet, isOver)
    await toRecord()
  })

  return reactive({
    isGroup: target.type === 'group',
    tapped,
    isPopupOpen,
    redAnimate,
    openRedEnvelope,
    openRedBag,
    toRecord,
  })
}
