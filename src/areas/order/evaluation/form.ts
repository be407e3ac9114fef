import { reactive } from 'vue'
import { useDelay } from '@/common/app/timers'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { useLeave } from '@/common/navigation/leave'
import { usePictures } from '@/common/pictures/field'
import { pickPictures } from '@/common/pictures/upload'
import { request } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { usePage } from '@/kit/pages'
import { useOrderListEvents } from '../list/events'
import type { GoodsComment, LineToEvaluate } from './api'

export type Draft = ReturnType<typeof newDraft>

const newDraft = (line: LineToEvaluate) =>
  reactive({
    line,
    star: 5,
    content: '',
    pictures: usePictures({ max: 9, order: 'uploaded', pick: () => pickPictures({ count: 1, compressed: true }) }),
  })

const inputOf = ({ star, content, pictures }: Draft) => [star, content, pictures.tiles]

/** Undefined: a picture that was on its way has failed. */
async function toComment({ line, star, content, pictures }: Draft): Promise<GoodsComment | undefined> {
  const stored = await pictures.finish()
  return stored && { star, content, images: stored.map(({ url }) => url), goods_id: line.goods_id }
}

/** A draft for each line of the order that the page's address names, and their publication. */
export function useEvaluation() {
  const page = usePage<'pages/template/AftersalesService/discuss'>()
  const { leaveBack } = useLeave()
  const delay = useDelay()
  const orderList = useOrderListEvents()
  const drafts = useRecord(
    async () => {
      const { code, msg, data } = await request('order_operate/addEvaluate', page.query)
      return { code, msg, data: code === 200 && data ? data.map(newDraft) : [] }
    },
    { once: true },
  )

  async function send(written: Draft[]) {
    const goods_comments = await Promise.all(written.map(toComment))
    if (!goods_comments.every(comment => comment !== undefined)) return undefined
    const order_id = Number(page.query.order_id)
    return request(
      'order_operate/commentStore',
      { goods_comments, order_id },
      { json: true, isReturn: 1, movesMoney: true },
    )
  }

  const { submit } = useSubmit(
    async (written: Draft[]) => {
      if (written.some(({ content }) => !content)) return toast('请填写评价内容')
      const endLoading = loading()
      const reply = await send(written).finally(endLoading)
      if (!reply) return
      if (reply.code !== 200) return toast(reply.msg || '评价失败')
      toast('评价成功')
      orderList.setStatus(true)
      delay(500, leaveBack)
      return true
    },
    { once: true, input: () => drafts.data?.map(inputOf), onLost: () => publish('orderList') },
  )
  return { drafts, submit }
}
