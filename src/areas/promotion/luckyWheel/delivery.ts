import { reactive, ref } from 'vue'
import { meansSame, trackEdits } from '@/common/data/edits'
import { useSubmit } from '@/common/data/submit'
import { accepted, request } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import type { Delivery, WonPrize } from './api'

function faultOf({ receive_name, receive_phone, receive_address }: Delivery) {
  if (!receive_name) return '请填写收货人'
  if (!receive_phone) return '请填写手机号码'
  if (receive_phone.length < 11) return '请填写正确的手机号码'
  return receive_address ? undefined : '请填写详细地址'
}

const deliveryOf = (prize?: WonPrize): Delivery => ({
  receive_name: prize?.receive_name ?? '',
  receive_phone: prize?.receive_phone ?? '',
  receive_address: prize?.receive_address ?? '',
})

/** The form that says where a prize is sent. It belongs to the prize that it was opened for. */
export function useDelivery(reload: () => unknown) {
  const isOpen = ref(false)
  const giftId = ref<WonPrize['id']>('')
  const fields = reactive(deliveryOf())
  /** What the host had of the prize when the form was opened. */
  let before = deliveryOf()
  let merge = trackEdits(before)
  /** What was typed for the other prizes and not sent. */
  const drafts = new Map<WonPrize['id'], { before: Delivery; entered: Delivery }>()
  function keepDraft() {
    drafts.delete(giftId.value)
    if (!meansSame(fields, before)) drafts.set(giftId.value, { before, entered: { ...fields } })
  }

  function show(id: WonPrize['id'], prize?: WonPrize) {
    before = deliveryOf(prize)
    merge = trackEdits(before)
    giftId.value = id
    isOpen.value = true
  }
  /** After a draw. The fields keep what they last held, so that a second prize needs no typing. */
  function open(id: WonPrize['id']) {
    keepDraft()
    show(id)
  }
  function edit(prize: WonPrize) {
    // What was typed for this very prize before the form was closed is all that there is.
    if (!prize.receive_name && prize.id === giftId.value) return show(prize.id)
    keepDraft()
    const draft = drafts.get(prize.id)
    const stored = deliveryOf(prize)
    Object.assign(fields, draft ? trackEdits(draft.before)(draft.entered, stored) : stored)
    show(prize.id, prize)
  }

  /** Keeps what has changed on another phone since the page was read, or the prize would go to an old address. */
  async function save() {
    const { code, data } = await request('lottery/info', {}, { isReturn: 1 })
    // Once the draw has ended the host may refuse its record, but still sends out what was won.
    const prize = code === 200 ? data.win_list.find(({ id }) => id === giftId.value) : undefined
    const delivery = prize ? merge(fields, deliveryOf(prize)) : fields
    return request('lottery/receive', { log_id: giftId.value, ...delivery })
  }
  const { submit } = useSubmit(
    async () => {
      const fault = faultOf(fields)
      if (fault) return toast(fault)
      await accepted(save().finally(loading()))
      toast('提交成功')
      before = { ...fields }
      isOpen.value = false
      void reload()
    },
    { onLost: reload },
  )
  return reactive({ isOpen, giftId, fields, open, edit, submit })
}
