/*
 * Fills in and sends a refund application for a whole order or one goods of it. Two page
 * generations share the flow and differ only in a settings record and in the page that follows.
 * The host's prefill is read first; a submit then checks the form, finishes the pictures, sends
 * the application, marks the order as in refund and moves on to the new refund.
 */
import { reactive, ref } from 'vue'
import { keptChoice, keptText } from '@/common/data/keptText'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { useLeave } from '@/common/navigation/leave'
import { usePictures, type PictureOptions } from '@/common/pictures/field'
import { request, type Id } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { usePage } from '@/kit/pages'
import { recordWith } from '@/kit/shape'
import { useOrderListEvents } from '../list/events'
import { refundType } from './states'

/** What differs between the current and the older application page. */
interface Generation {
  /**
   * Without it the type starts undefined, and the buyer has to choose one before submitting.
   */
  initialType?: number
  pictures: PictureOptions
  /** What `img_key` holds of each picture. */
  pictureAs: 'url' | 'key'
  noExplanation: string
  /** For a refusal without a reason. */
  refused: string
  /** The page closes when the host refuses to prefill it. */
  needsPrefill: boolean
  /** A mask covers the page while the application is sent. */
  masks: boolean
}
/**
 * `satisfies` checks each entry yet keeps the literal keys, from which `useApplication` derives
 * its parameter type.
 */
const generations = {
  current: {
    initialType: refundType.moneyOnly,
    pictures: { max: 4, to: 'store', when: 'submit' },
    pictureAs: 'url',
    noExplanation: '请填写退款说明',
    refused: '未知错误',
    needsPrefill: false,
    masks: true,
  },
  older: {
    pictures: { max: 6, to: 'hostBatch' },
    pictureAs: 'key',
    noExplanation: '请先填写退款说明',
    refused: '未知错误,请联系客服解决',
    needsPrefill: true,
    masks: false,
  },
} satisfies Record<string, Generation>

/** The refund application for the order that the page's address names. It gives way to the new refund. */
export function useApplication(generation: keyof typeof generations) {
  // Widened to `Generation` so that `initialType`, which `older` lacks, can be read for both.
  const settings: Generation = generations[generation]
  const page = usePage<'pages/template/afterService/afterApply'>()
  // An empty `goods_id` stands for the whole order, both in the prefill and in the application.
  const { order_id = '', is_under = '', goods_id = '' } = page.query
  const orderList = useOrderListEvents()
  const { leave, leaveAgain } = useLeave()
  // The older detail needs the order to offer a change of the application.
  const showRefund = (or_id: number) =>
    generation === 'older'
      ? leave('pages/template/AftersalesService/refundApply', {
          or_id,
          order_id,
          is_under,
          goods_id: goods_id || undefined,
        })
      : leave('pages/template/afterService/afterDetail', { or_id })

  const prefill = useRecord(
    async () => {
      const reply = await request('order_operate/orderRefundView', { order_id, ogdi: goods_id, is_under })
      // The refusal is still returned, so the record gets it even while the older page closes.
      if (reply.code !== 200 && settings.needsPrefill) void page.close()
      return reply
    },
    { once: true, shape: recordWith() },
  )
  // Includes the goods, so texts kept for one goods and for the whole order don't mix: order 12,
  // `is_under` 1, goods 7 ends in "12 1 7".
  const subject = `refund of order ${order_id} ${is_under} ${goods_id}`
  const form = reactive({
    type: settings.initialType ? keptChoice<Id>(`type of ${subject}`, settings.initialType) : ref<Id>(),
    reason: undefined as Id | undefined,
    explanation: keptText(subject),
  })
  const pictures = usePictures(settings.pictures)

  // The pictures come first because `img_key` is built from their stored form. If they fail, no
  // application is sent.
  async function send(or_refund_type: Id, or_refund_reason: Id, or_content: string) {
    const stored = await pictures.finish()
    // `join()` puts commas between them: "a" and "b" become "a,b", and no pictures give an empty
    // text.
    const img_key = stored.map(picture => picture[settings.pictureAs]).join()
    const order = { or_order_id: order_id, or_order_goods_id: goods_id, is_under }
    const fields = { ...order, or_refund_type, or_refund_reason, or_content, img_key }
    return request('order_operate/orderRefundApply', fields, { isReturn: 1, movesMoney: true })
  }

  const { submit, busy } = useSubmit(
    async () => {
      // When there is a leave to repeat, a further tap repeats it and doesn't send a second
      // application.
      if (leaveAgain.value) return leaveAgain.value()
      const { type, reason, explanation } = form
      // Compared with undefined, not tested for truth, so an id of 0 counts as chosen.
      if (type === undefined) return toast('请选择退款类型')
      if (reason === undefined) return toast('请选择退款原因')
      if (!explanation) return toast(settings.noExplanation)
      // Without a mask `finally` gets undefined, which passes the outcome through unchanged.
      const reply = await send(type, reason, explanation).finally(settings.masks ? loading() : undefined)
      if (reply.code !== 200) return toast(reply.msg || settings.refused)
      Object.assign(form, { explanation: '', type: settings.initialType })
      // Has to precede `showRefund`: the list finds the order through the query of the top page,
      // which is this one only until it is left.
      orderList.markInRefund()
      await showRefund(reply.data.or_id)
    },
    { input: () => pictures.tiles, onLost: () => publish('orderList') },
  )
  return { prefill, form, pictures, submit, busy }
}
