import { useDelay } from '@/common/app/timers'
import { requireCode } from '@/common/data/sendOnce'
import { useSubmit } from '@/common/data/submit'
import { useLeave } from '@/common/navigation/leave'
import type { Pictures } from '@/common/pictures/field'
import { request, Unanswered, type Id } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import type { ShopId } from '../../api'
import { orderTime } from '../list/choices'
import { requireSuccess, trackLostAdds } from '../lostAdds'
import { bodyOf, checkForm, type GoodsForm } from './form'

/** 1: publish; 2: save as a draft. */
type Operate = 1 | 2
const statusAfter = (operate: Operate) => (operate === 1 ? 1 : 5)
const asJson = { isBusiness: 1, json: true } as const

/** An attempt to add the goods. */
interface Attempt {
  /** The address of the main picture. Every attempt uploads its own. */
  mainPicture: string
  operate: Operate
  /** All that the merchant had entered; dropped once the goods at the host may differ from it. */
  input?: string
}

async function findGoods(shop_id: ShopId, { mainPicture, operate }: Attempt) {
  const filter = { keyword: '', order: orderTime[0]!.order, price_range: ',', sales_range: ',' }
  const fields = { page: 1, shop_id, status: statusAfter(operate), ...filter } as const
  const page = requireSuccess(await request('goods/lst', fields, { isBusiness: 1, isReturn: 1 }))
  return page?.data?.find(row => row.goods_details?.gd_main_figure?.startsWith(mainPicture))?.g_id
}

/** Saves the editor's form: a new goods without `gid`, else a change. After a success the page closes by itself. */
export function useGoodsSave({ shop_id, gid }: { shop_id: ShopId; gid?: Id }, form: GoodsForm, pictures: Pictures) {
  const delay = useDelay()
  const { leaveBack } = useLeave()
  const lostAdds = trackLostAdds((attempt: Attempt) => findGoods(shop_id, attempt))

  /** Undefined: an upload failed, and the merchant has been told. */
  async function send(operate: Operate) {
    const input = JSON.stringify([form, pictures.tiles.map(tile => tile.id), operate])
    const added = await lostAdds.findAdded()
    if (added?.attempt.input === input) return { code: 200, msg: '' }

    const stored = await pictures.finish()
    if (!stored) return undefined
    const body = bodyOf(
      form,
      stored.map(({ url }) => url),
    )
    if (added) delete added.attempt.input
    // A change always goes to the review, so a draft replaces what a lost attempt has made.
    if (added && operate === 2) {
      requireSuccess(await request('goods/del', { shop_id, ids: [added.id] }, asJson))
      lostAdds.forget()
    }
    const id = gid || (operate === 1 && added?.id)
    try {
      if (id) return requireCode(await request('goods/edit', { shop_id, id, ...body }, asJson))
      const attempt = { mainPicture: stored[0]!.url, operate, input }
      return await lostAdds.add(attempt, request('goods/add', { shop_id, ...body, operate }, asJson))
    } catch (error) {
      // The list below then shows whether it arrived.
      if (error instanceof Unanswered && error.mayHaveActed) publish('goodsEdit', statusAfter(operate))
      throw error
    }
  }

  return useSubmit(
    async (operate: Operate) => {
      const missing = checkForm(form, pictures.tiles.length)
      if (missing) return toast(missing)
      const reply = await send(operate).finally(loading())
      if (reply?.code !== 200) return reply && toast(reply.msg)
      publish('goodsEdit', statusAfter(operate))
      toast(operate === 1 ? '发布成功' : '保存成功')
      delay(1000, leaveBack)
      return true
    },
    { once: true },
  )
}
