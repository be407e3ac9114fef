import { trackEdits } from '@/common/data/edits'
import { imgUrl } from '@/common/pictures/address'
import { useDelay } from '@/common/app/timers'
import { requireCode, requireSuccess } from '@/common/data/reply'
import { sendOnce } from '@/common/data/sendOnce'
import { useSubmit } from '@/common/data/submit'
import type { Pictures } from '@/common/pictures/field'
import { accepted, request, Unanswered, type Id } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { usePage } from '@/kit/pages'
import type { ShopId } from '../../api'
import { orderTime } from '../list/choices'
import type { GoodsBody, LoadedGoods } from './api'
import { bodyOf, checkForm, formOf, type GoodsForm } from './form'

/** 1: publish; 2: save as a draft. */
type Operate = 1 | 2
const statusAfter = (operate: Operate) => (operate === 1 ? 1 : 5)
const asJson = { isBusiness: 1, json: true } as const

/** A save of the whole form. */
interface Saving {
  operate: Operate
  /** All that the merchant has entered. */
  input: string
  /** The address of the main picture, once it is uploaded. Every save uploads its own. */
  mainPicture?: string
}

async function findGoods(shop_id: ShopId, { mainPicture, operate }: Saving) {
  const filter = { keyword: '', order: orderTime[0]!.order, price_range: ',', sales_range: ',' }
  const fields = { page: 1, shop_id, status: statusAfter(operate), ...filter } as const
  const page = requireSuccess(await request('goods/lst', fields, { isBusiness: 1, isReturn: 1 }))
  return page?.data?.find(row => row.goods_details?.gd_main_figure?.startsWith(mainPicture!))?.g_id
}

const bodyFrom = (goods: LoadedGoods) => bodyOf(formOf(goods), (goods.gd_goods_img ?? []).map(imgUrl))

interface Edited {
  shop_id: ShopId
  /** Left out for a new goods. */
  gid?: Id
  goods?: LoadedGoods
}

/** Saves the editor's form: a new goods without `gid`, else a change. After a success the page closes by itself. */
export function useGoodsSave({ shop_id, gid, goods }: Edited, form: GoodsForm, pictures: Pictures) {
  const delay = useDelay()
  const { close } = usePage()

  const merge = goods && trackEdits(bodyFrom(goods))

  async function upload(saving: Saving) {
    const urls = (await pictures.finish())?.map(({ url }) => url)
    if (!urls) throw new Unanswered('refused') // an upload failed, and the merchant has been told
    saving.mainPicture = urls[0]
    return bodyOf(form, urls)
  }
  let entered: GoodsBody | undefined
  /** The goods as the host has it now, with what was edited here. */
  async function mergeWithHost(id: Id) {
    const current = requireSuccess(await request('goods/detail', { shop_id, id }, { isBusiness: 1, isReturn: 1 }))
    if (!current) throw new Unanswered('failed')
    return merge!(entered!, bodyFrom(current))
  }
  async function change(id: Id, saving: Saving) {
    entered = await upload(saving)
    const body = merge ? await mergeWithHost(id) : entered
    return requireCode(await request('goods/edit', { shop_id, id, ...body }, asJson))
  }
  const add = sendOnce<Saving, Id>({
    send: async saving => request('goods/add', { shop_id, ...(await upload(saving)), operate: saving.operate }, asJson),
    find: saving => findGoods(shop_id, saving),
    async update(id, saving) {
      if (saving.operate === 1) return change(id, saving)
      // A change always goes to the review, so a draft replaces what a lost save has made.
      requireSuccess(await request('goods/del', { shop_id, ids: [id] }, asJson))
      return undefined
    },
    isSame: (earlier, saving) => earlier.input === saving.input,
  })

  async function send(operate: Operate) {
    const saving = { operate, input: JSON.stringify([form, pictures.tiles.map(tile => tile.id), operate]) }
    try {
      return await (gid ? change(gid, saving) : add(saving))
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
      await accepted(send(operate).finally(loading()))
      publish('goodsEdit', statusAfter(operate))
      toast(operate === 1 ? '发布成功' : '保存成功')
      delay(1000, close)
      return true
    },
    {
      once: true,
      input: () => [form, pictures.tiles],
      // The goods is compared at once: the next sale would hide that a typed stock has arrived.
      onLost: () => merge && entered && mergeWithHost(gid!),
    },
  )
}
