import { onScopeDispose, ref, type Ref } from 'vue'
import { trackEdits } from '@/common/data/edits'
import { useSubmit } from '@/common/data/submit'
import { accepted, request } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { relaunch, usePage } from '@/kit/pages'
import { listOf, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import { acceptedWithToast } from '../../accepted'
import type { GoodsDetails, StoredSku } from '../api'
import { firstFault, olderChecks } from '../combinations/checks'
import { entriesOf, keepEntries, type Combination } from '../combinations/rows'
import { blankRowOf, isInventory, savedRows } from './pairs'
import { olderUpload, useRowPictures, type RowPictures } from './rowPictures'
import { combinationOf, loadedSkuRow, skuRowOf } from './skuRows'

interface DetailStep {
  detail: Ref<Combination[]>
  /** Missing in the stock editor, where nothing but the stocks can be changed. */
  pictures?: RowPictures
  save: () => unknown
}

const rowOfSku = (sku: StoredSku) => combinationOf(loadedSkuRow(sku))

const stockRowOf = ({ id, sku_stock }: StoredSku) => ({ key: id, stock: String(sku_stock) })

/** Changes the stocks of a goods' SKUs at the host. */
function useStockEditor({ g_id, goods_sku }: GoodsDetails['data']): DetailStep {
  const page = usePage()
  const detail = ref(goods_sku.map(sku => ({ ...rowOfSku(sku), key: String(sku.id) })))

  // Buyers go on ordering meanwhile: only a stock that was typed replaces the host's.
  const merge = trackEdits(goods_sku.map(stockRowOf))
  async function mergeStocks() {
    const reading = request('goods/goodsDetails', { goods_id: g_id }, { isBusiness: 1, isReturn: 1 })
    const current = await accepted(reading)
    return merge(
      detail.value.map(({ key, stock }) => ({ key, stock })),
      current.data.goods_sku.map(stockRowOf),
    )
  }
  const changeStocks = async () => {
    const rows = await mergeStocks()
    const sku = Object.fromEntries(rows.map(({ key, stock }, at) => [at, { id: key, sku_stock: stock }]))
    const saving = request('goods/editInventory', { goods_id: g_id, sku }, { isBusiness: 1, json: true })
    await acceptedWithToast(saving, { ms: 1000 })
    if (!page.isClosed) await relaunch('pages/business/goodsManage/goodsManage')
  }
  // After a lost answer the stocks are compared at once: the next sale would hide that they have arrived.
  const { submit: save } = useSubmit(changeStocks, { input: () => detail.value, onLost: mergeStocks })
  return { detail, save }
}

/** Prices the pairs of the step below. A pair keeps what was entered for it before. */
function usePairPrices(goods_sku: StoredSku[]): DetailStep {
  const page = usePage()
  const rows = (storage.get('specifications', listOf(recordWith())) ?? []).map(pair => {
    const sku = goods_sku.find(({ id }) => String(id) === String(pair.id))
    return { ...blankRowOf(pair), ...(sku && entriesOf(rowOfSku(sku))) }
  })
  const detail = ref(keepEntries(rows, savedRows()))
  const pictures = useRowPictures(detail, olderUpload)

  const handBack = async () => {
    await pictures.finish()
    if (page.isClosed) return
    const fault = firstFault(detail.value, olderChecks)
    if (fault?.field === 'memberPrice') fault.row.memberPrice = ''
    if (fault) return toast(fault.message)
    const saved = detail.value.map(row => ({ ...skuRowOf(row), img_key: row.pictureKey }))
    storage.set('sku', saved)
    await page.close()
  }
  const { submit: save } = useSubmit(handBack, { input: () => detail.value })
  return { detail, pictures, save }
}

/** The last page of the older SKU flow. For a goods that has SKUs, and from the goods list, it is the stock editor. */
export function useDetailStep() {
  const goods_sku = storage.get('goods_sku', listOf(recordWith())) ?? []
  const inventory = storage.get('inventory', isInventory)
  // Removed only when the page closes, so that the stock editor survives a reload.
  onScopeDispose(() => storage.remove('inventory'))
  const editsStocks = inventory && (inventory.inventory === 1 || goods_sku.length > 0)
  return editsStocks ? useStockEditor(inventory.detail.data) : usePairPrices(goods_sku)
}
