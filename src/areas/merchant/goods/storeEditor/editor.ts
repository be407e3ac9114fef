import { reactive, watch } from 'vue'
import { trackEdits } from '@/common/data/edits'
import { useKeptForm } from '@/common/data/keptForm'
import { useRecord } from '@/common/data/record'
import { sendOnce } from '@/common/data/sendOnce'
import { useSubmit } from '@/common/data/submit'
import { useFinish } from '@/common/navigation/leave'
import { isWrongNumber } from '@/common/money'
import { accepted, request, Unanswered } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { listOf, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import { acceptedWithToast } from '../../accepted'
import type { ShopType } from '../../api'
import { withShop, type CurrentShop } from '../../current'
import { useAnswers } from './answers'
import type { PictureMap, SaveStatus } from './api'
import { blankDraft, isMemberPriceTooHigh } from './draft'
import type { EditorKind, LoadedGoods, Saving } from './kind'
import { onlineKind } from './onlineKind'
import { useGoodsPictures } from './pictures'
import type { EditorRoute } from './routes'
import { storeKind } from './storeKind'

const kinds: Record<ShopType, EditorKind> = { 1: onlineKind, 2: storeKind }
/** What the sub-pages of an earlier goods may have left. */
const scratchKeys = ['service_detail', 'goods_sku', 'arrShow', 'arrSku', 'sku', 'inventory'] as const

const isEmpty = (listOrMap: object) => !Object.keys(listOrMap).length

/** The shop, with the goods if one is edited. A goods that doesn't load gives no data, and so no form. */
async function open(shop: CurrentShop, g_id?: string) {
  const kind = kinds[shop.kind.type]
  const { code, msg, data: goods } = g_id ? await kind.load(g_id) : { code: 200, msg: '', data: undefined }
  return { code, msg, data: g_id && !goods ? undefined : { shop, kind, goods } }
}

/** What an edit can change of a goods, with the pictures as a save sends them. */
const partsOf = ({ draft, figure, shopImg }: LoadedGoods) => ({
  draft: { ...blankDraft(), ...draft },
  main: { 0: figure } as PictureMap,
  carousel: Object.fromEntries(shopImg.entries()) as PictureMap,
})
type Parts = ReturnType<typeof partsOf>

/** The lists that the form's rows choose from. */
function useChoices() {
  const options = { once: true, silent: true, shape: listOf(recordWith()) }
  const categories = useRecord(
    () =>
      withShop(({ id, kind }) =>
        request('goods/goodsCategoryClass', { shop_id: id, type: kinds[kind.type].categoryType }, { isBusiness: 1 }),
      ),
    options,
  )
  const distribution = useRecord(() => request('goods/distribution', {}, { isBusiness: 1, method: 'GET' }), options)
  return { categories, distribution }
}

export type StoreEditor = ReturnType<typeof useStoreEditor>

/** Creates or edits one goods of the current shop, which may be a store or an online shop. */
export function useStoreEditor(route: EditorRoute) {
  const page = usePage<'pages/business/goodsManage/addGoods'>()
  const { g_id } = page.query
  storage.remove(...scratchKeys, ...route.skuKeys)
  storage.set('isGoodsEdit', !!g_id)

  const choices = useChoices()
  const record = useRecord(() => withShop(shop => open(shop, g_id)), {
    once: true,
    silent: true,
    shape: recordWith(),
    duringSlide: !g_id,
  })
  const draft = reactive(blankDraft())
  const restore = useKeptForm(draft)
  const pictures = useGoodsPictures(() => record.data!.kind.carouselShape)
  const takeAnswers = useAnswers(draft, () => !!record.data)

  let merge: (edited: Parts, current: Parts) => Parts
  function fill(goods: LoadedGoods) {
    merge = trackEdits(partsOf(goods))
    Object.assign(draft, structuredClone(goods.draft))
    restore()
    pictures.reset(goods)
    if (!goods.goodsInfo) return
    storage.set('inventory', { inventory: 2, detail: goods.goodsInfo })
    storage.set('hasSku', draft.hasSku)
    if (draft.hasSku) route.seedSkus?.(goods.goodsInfo, draft.item.sku, () => !page.isClosed)
  }
  watch(
    () => record.data!,
    ({ goods }) => {
      if (goods) fill(goods)
      takeAnswers()
    },
  )

  function firstRefusal(kind: EditorKind, { main, carousel }: Pick<Saving, 'main' | 'carousel'>) {
    const lacksDescription = !draft.item.gd_description && isEmpty(draft.item.img_key)
    if (route.needsDescription && kind.hasDescription && lacksDescription) return '请填写商品详情'
    const wrong = !draft.hasSpecs && route.priceFields.find(({ name }) => isWrongNumber(draft.item[name]))
    if (wrong) return `请输入正确的${wrong.label}`
    if (isMemberPriceTooHigh(draft)) return '会员价格不能大于原价'
    if (isEmpty(main)) return '请上传商品主图'
    if (isEmpty(carousel)) return '请上传商品轮播图'
    return undefined
  }

  const add = sendOnce((saving: Saving) => record.data!.kind.save(draft, saving))

  /** The goods as the host has it now, with what was edited here. */
  async function mergeWithHost({ id }: LoadedGoods) {
    const maps = await pictures.finish()
    const current = await accepted(record.data!.kind.load(id))
    if (!current) throw new Unanswered('failed')
    return merge({ draft, ...maps }, partsOf(current))
  }
  async function change(loaded: LoadedGoods, saving: Saving) {
    const { draft: merged, ...maps } = await mergeWithHost(loaded)
    return record.data!.kind.save(merged, { ...saving, ...maps })
  }

  const finish = useFinish()
  async function save(status: SaveStatus) {
    const { shop, kind, goods } = record.data!
    const maps = await pictures.finish()
    if (page.isClosed) return
    const refusal = firstRefusal(kind, maps)
    if (refusal) return toast(refusal)

    const saving = { shopId: shop.id, id: goods?.id, status, ...maps }
    await acceptedWithToast(goods ? change(goods, saving) : add(saving))
    // Once the page is closed, the keys may belong to the next goods' editor.
    if (page.isClosed) return
    storage.remove(...kind.spentKeys)
    return finish(1000)
  }
  const { submit: savedraft, busy } = useSubmit(save, {
    once: true,
    input: () => record.data && [draft, pictures.main.tile, pictures.carousel.tiles],
    // The goods is compared at once: the next sale would hide that a typed stock has arrived.
    onLost: () => record.data?.goods && mergeWithHost(record.data.goods),
  })

  return reactive({ route, record, draft, pictures, ...choices, savedraft, busy })
}
