import { useDelay } from '@/common/app/timers'
import { useSubmit } from '@/common/data/submit'
import { useLeave } from '@/common/navigation/leave'
import type { Pictures } from '@/common/pictures/field'
import { request, Unanswered } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import type { ShopId } from '../../api'
import type { Id } from '../api'
import { orderTime } from '../list/choices'
import type { GoodsBody } from './api'
import { bodyOf, checkForm, type GoodsForm } from './form'

/** 1: publish; 2: save as a draft. */
type Operate = 1 | 2
const statusAfter = (operate: Operate) => (operate === 1 ? 1 : 5)
const asJson = { isBusiness: 1, json: true } as const

/** An attempt to add the goods that got no answer. */
interface LostAttempt {
  body: GoodsBody
  operate: Operate
  /** All that the merchant had entered. */
  input: string
}

/** Looks for the goods that a lost attempt may have made. Every attempt uploads its own main picture. */
async function findAdded(shop_id: ShopId, { body, operate }: LostAttempt) {
  const filter = { keyword: '', order: orderTime[0]!.order, price_range: ',', sales_range: ',' }
  const fields = { page: 1, shop_id, status: statusAfter(operate), ...filter } as const
  const { code, msg, data } = await request('goods/lst', fields, { isBusiness: 1, isReturn: 1 })
  if (code !== 200) {
    toast(msg)
    throw new Unanswered('refused')
  }
  return data?.data?.find(row => row.goods_details?.gd_main_figure.startsWith(body.gd_goods_img[0]!))?.g_id
}

/** Saves the editor's form: a new goods without `gid`, else a change. After a success the page closes by itself. */
export function useGoodsSave({ shop_id, gid }: { shop_id: ShopId; gid?: Id }, form: GoodsForm, pictures: Pictures) {
  const delay = useDelay()
  const { leaveBack } = useLeave()
  let lost: LostAttempt | undefined

  /** Undefined: an upload failed, and the merchant has been told. */
  async function send(operate: Operate) {
    const input = JSON.stringify([form, pictures.tiles.map(tile => tile.id), operate])
    const addedId = lost && (await findAdded(shop_id, lost))
    if (addedId && lost?.input === input) return { code: 200, msg: '' }

    const stored = await pictures.finish()
    if (!stored) return undefined
    const body = bodyOf(
      form,
      stored.map(({ url }) => url),
    )
    // A change always goes to the review, so a draft can't be saved as one.
    const id = gid || (operate === 1 && addedId)
    try {
      return await (id
        ? request('goods/edit', { shop_id, id, ...body }, asJson)
        : request('goods/add', { shop_id, ...body, operate }, asJson))
    } catch (error) {
      if (error instanceof Unanswered && error.mayHaveActed) {
        if (!id) lost = { body, operate, input }
        publish('goodsEdit', statusAfter(operate)) // the list below then shows whether it arrived
      }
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
