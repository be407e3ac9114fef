import { trackEdits } from '@/common/data/edits'
import { imgUrl } from '@/common/pictures/address'
import { sendOnce } from '@/common/data/sendOnce'
import { useSubmit } from '@/common/data/submit'
import { useFinish } from '@/common/navigation/leave'
import type { Pictures } from '@/common/pictures/field'
import { accepted, request, type Id } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import type { ShopId } from '../../api'
import type { GoodsBody, LoadedGoods } from './api'
import { bodyOf, checkForm, formOf, type GoodsForm } from './form'

/** 1: publish; 2: save as a draft. */
type Operate = 1 | 2
const statusAfter = (operate: Operate) => (operate === 1 ? 1 : 5)
const asJson = { isBusiness: 1, json: true } as const

const bodyFrom = (goods: LoadedGoods) => bodyOf(formOf(goods), (goods.gd_goods_img ?? []).map(imgUrl))

interface Edited {
  shop_id: ShopId
  /** Left out for a new goods, as is its record. */
  gid?: Id
  goods?: LoadedGoods
}

/** Saves the editor's form: a new goods, or the changes of one. After a success the page closes by itself. */
export function useGoodsSave({ shop_id, gid, goods }: Edited, form: GoodsForm, pictures: Pictures) {
  const finish = useFinish()

  const add = sendOnce((body: GoodsBody, operate: Operate) =>
    request('goods/add', { shop_id, ...body, operate }, asJson),
  )

  const merge = goods && trackEdits(bodyFrom(goods))
  /** The goods as the host has it now, with what was edited here. */
  async function mergeWithHost(body: GoodsBody) {
    const current = await accepted(request('goods/detail', { shop_id, id: gid! }, { isBusiness: 1, isReturn: 1 }))
    return merge!(body, bodyFrom(current))
  }
  const change = async (body: GoodsBody) =>
    request('goods/edit', { shop_id, id: gid!, ...(await mergeWithHost(body)) }, asJson)

  let last: { body: GoodsBody; operate: Operate } | undefined
  async function send(operate: Operate) {
    const urls = (await pictures.finish()).map(({ url }) => url)
    const body = bodyOf(form, urls)
    last = { body, operate }
    await accepted(gid ? change(body) : add(body, operate))
  }

  return useSubmit(
    async (operate: Operate) => {
      const missing = checkForm(form, pictures.tiles.length)
      if (missing) return toast(missing)
      await send(operate).finally(loading())
      publish('goodsEdit', statusAfter(operate))
      toast(operate === 1 ? '发布成功' : '保存成功')
      return finish(1000)
    },
    {
      once: true,
      input: () => [form, pictures.tiles],
      onLost() {
        if (!last) return
        // The list below then shows whether it has arrived.
        publish('goodsEdit', statusAfter(last.operate))
        // A changed goods is compared at once: the next sale would hide that a typed stock has arrived.
        return gid && mergeWithHost(last.body)
      },
    },
  )
}
