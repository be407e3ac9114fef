import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { requireRegion } from '@/areas/order/address/requireRegion'
import { sendOnce } from '@/common/data/sendOnce'
import { useOpening, useSubmit } from '@/common/data/submit'
import { accepted, request, type Api, type Id } from '@/config/request'
import { requireLogin } from '@/config/session'
import { toast } from '@/kit/dialogs'
import { openPage, replacePage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import type { GoodsRecord } from './api'
import type { GoodsState } from './goods'
import { readValues, skuKey, skuOf } from './sku'
import type { BuyAction, SheetVariant } from './variant'

export type Buying = ReturnType<typeof useBuying>

/** The SKU sheet's state and its purchase actions. */
export function useBuying(variant: SheetVariant, state: GoodsState) {
  const { query } = state
  const open = ref(false)
  /** The buttons of the open sheet. */
  const actions = shallowRef<BuyAction[]>([])
  const chosen = shallowRef<Id[]>([])
  const count = ref<Id>(1)
  const sku = computed(() => state.record && skuOf(state.record.sku_list, chosen.value))

  const closeFor = (step: SheetVariant['staysOpen'][number]) => {
    if (!variant.staysOpen.includes(step)) open.value = false
  }

  async function mayBuy() {
    const fault = variant.countError(count.value, sku.value?.sku_stock ?? 0)
    if (fault) {
      toast(fault)
      return false
    }
    const known = state.knowsUser()
    if (!known) closeFor('login')
    return requireLogin(known)
  }

  /** The cart sums up what is added, so a lost answer could double it. */
  const addToCart = sendOnce((fields: Api['cart/store']['send']) => request('cart/store', fields))

  const ways: Record<BuyAction, (record: GoodsRecord, scannedSku?: Id) => Promise<unknown>> = {
    async cart({ goods: { goods_id } }) {
      closeFor('cart')
      if (!(await mayBuy())) return
      await accepted(addToCart({ goods_id, sku: chosen.value.join('|'), goods_num: count.value }))
      toast('成功加入购物车')
    },
    async buy({ goods: { goods_id, has_final_address } }, scannedSku) {
      if (!(await mayBuy())) return
      closeFor('region')
      if (!(await requireRegion(has_final_address))) return
      closeFor('bought')
      storage.set('orderGoodsArr', {
        ...variant.purchase(query),
        buy_type: 'now',
        goods_arr: [{ goods_id, sku_id: scannedSku || (sku.value?.id ?? 0), count: Number(count.value) }],
      })
      const goOn = state.isScanToPay ? replacePage : openPage
      await goOn('pages/order/confirmation_of_order', variant.checkoutQuery?.(query))
    },
    async apply({ goods: { goods_id } }) {
      open.value = false
      const application = { gid: goods_id, sid: sku.value?.id, count: count.value, bid: '', status: '' }
      await openPage('pages/bill/purchase', application)
    },
  }
  const run = async (action: BuyAction, scannedSku?: Id) => state.record && ways[action](state.record, scannedSku)
  // The sheet's buttons lie over those that open it: a second tap may lead on to the order, but puts nothing into the cart.
  const [adding, leading] = [useSubmit(run), useOpening(run)]
  const go = (action: BuyAction) => (action === 'cart' ? adding : leading).submit(action)

  // When the record is read again (after a login), keep the choice if it still exists; otherwise select the first SKU.
  watch(
    () => state.record?.sku_list,
    list => {
      if (!list) return
      const skus = Object.values(list)
      const scanned = state.isScanToPay && skus.find(({ id }) => String(id) === query.sid)
      if (scanned || !Object.hasOwn(list, skuKey(chosen.value)))
        chosen.value = readValues((scanned || skus[0])?.sku_value)
      if (state.isScanToPay) void leading.submit('buy', query.sid)
    },
  )

  return reactive({
    variant,
    open,
    actions,
    chosen,
    count,
    sku,
    busy: computed(() => adding.busy.value || leading.busy.value),
    go,
    show(...offered: BuyAction[]) {
      actions.value = offered
      open.value = true
    },
  })
}
