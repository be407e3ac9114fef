/*
 * Turns the lines of an order into review drafts and publishes them together. Each draft finishes
 * its pictures and becomes a plain comment, and a single request carries them all. On success the
 * drafts are cleared, the order list is told and the page finishes, in that order.
 */
import { reactive } from 'vue'
import { keptChoice, keptText } from '@/common/data/keptText'
import { useRecord } from '@/common/data/record'
import { sendOnce } from '@/common/data/sendOnce'
import { useSubmit } from '@/common/data/submit'
import { useFinish } from '@/common/navigation/leave'
import { usePictures } from '@/common/pictures/field'
import { pickPictures } from '@/common/pictures/upload'
import { request } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { usePage } from '@/kit/pages'
import { useOrderListEvents } from '../list/events'
import type { GoodsComment, LineToEvaluate } from './api'

export type Draft = ReturnType<typeof newDraft>

const newDraft = (line: LineToEvaluate, subject: string) =>
  reactive({
    line,
    star: keptChoice(`stars of ${subject}`, 5),
    content: keptText(subject),
    pictures: usePictures({ max: 9, pick: () => pickPictures({ count: 1, compressed: true }) }),
  })

/**
 * The stars and text are taken at the call, before the pictures are awaited, so edits made
 * meanwhile aren't sent.
 */
async function toComment({ line, star, content, pictures }: Draft): Promise<GoodsComment> {
  const stored = await pictures.finish()
  return { star, content, images: stored.map(({ url }) => url), goods_id: line.goods_id }
}

/** A draft for each line of the order that the page's address names, and their publication. */
export function useEvaluation() {
  const page = usePage<'pages/template/AftersalesService/discuss'>()
  const finish = useFinish()
  const orderList = useOrderListEvents()
  const subject = `review of order ${page.query.order_id} ${page.query.is_under}`
  const drafts = useRecord(
    async () => {
      const { code, msg, data } = await request('order_operate/addEvaluate', page.query)
      // The index keeps two lines of the same goods apart: order 12, `is_under` 1, goods 7 in
      // first place ends in "12 1 7 0".
      const draftOf = (line: LineToEvaluate, at: number) => newDraft(line, `${subject} ${line.goods_id} ${at}`)
      return { code, msg, data: code === 200 && data ? data.map(draftOf) : [] }
    },
    { once: true },
  )

  const order_id = Number(page.query.order_id)
  const store = sendOnce((goods_comments: GoodsComment[]) => {
    const options = { json: true, isReturn: 1, movesMoney: true } as const
    return request('order_operate/commentStore', { goods_comments, order_id }, options)
  }, subject)
  // If the pictures of one draft fail, `Promise.all` rejects and no comment is sent.
  const send = async (written: Draft[]) => store(await Promise.all(written.map(toComment)))

  const { submit } = useSubmit(
    async (written: Draft[]) => {
      // One empty text holds back the whole order's review.
      if (written.some(({ content }) => !content)) return toast('请填写评价内容')
      const { code, msg } = await send(written).finally(loading())
      if (code !== 200) return toast(msg || '评价失败')
      toast('评价成功')
      for (const draft of written) Object.assign(draft, { content: '', star: 5 })
      // Must come before `finish`: once the page is left, `setStatus` can only ask for a reload.
      // The list turns `true` into status 4.
      orderList.setStatus(true)
      return finish(500)
    },
    { once: true, input: () => drafts.data?.map(({ pictures }) => pictures.tiles), onLost: () => publish('orderList') },
  )
  return { drafts, submit }
}
