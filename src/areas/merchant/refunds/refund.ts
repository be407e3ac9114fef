import { ref, watch } from 'vue'
import { isInState, refundState } from '@/areas/order/refund/states'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { accepted, request } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { onPullDown } from '@/kit/pages'
import { recordWith } from '@/kit/shape'
import type { ShopId } from '../api'
import { currentShop, withShopId } from '../current'
import { fact, type Sheet } from '../orders/sheet'
import type { NamedValue, ShopRefund } from './api'
import { agreeToRefund, isReturn, refuseRefund } from './decisions'
import { useReturnAddress } from './returnAddress'

const awaitsGoods = (refund: ShopRefund) => isInState(refund, 'agreed') && isReturn(refund)
/** The parcel in which the goods are on their way back. */
export const returnParcelOf = (refund: ShopRefund) => (awaitsGoods(refund) ? refund.logistics_list?.[0] : undefined)

function stateOf(refund: ShopRefund): Sheet['state'] {
  const title = refund.or_status_text
  if (isInState(refund, 'applied')) return { title, icon: 'i-ri-time-line', note: '请尽快审核' }
  if (returnParcelOf(refund)) return { title: '买家已退货', icon: 'i-ri-truck-line' }
  if (awaitsGoods(refund)) return { title: '请等待买家退货', icon: 'i-ri-hourglass-line' }
  return { title, icon: 'i-ri-refund-2-line', note: refund.refund_at }
}

const factsOf = (lines: NamedValue[]) => lines.map(({ name, value }) => fact(name, value))

export const refundSheet = (refund: ShopRefund): Sheet => ({
  state: stateOf(refund),
  blocks: [
    { title: '退款信息', facts: factsOf(refund.info_arr) },
    ...(refund.or_multi_images?.length ? [{ title: '退款凭证', pictures: refund.or_multi_images }] : []),
    {
      title: '退款商品',
      goods: refund.goods_list.map(line => ({
        picture: line.goods_image,
        title: line.goods_name,
        count: line.sku_num,
      })),
      facts: factsOf(refund.detail_arr),
    },
  ],
})

/** One refund, the addresses that its goods can go back to, and the merchant's decisions. */
export function useShopRefund({ shopId, oid = '' }: { shopId?: string; oid?: string }) {
  const options = { isBusiness: 1, isReturn: 1 } as const
  async function read() {
    const ask = (shop_id: ShopId) => request('order/refundDetail', { shop_id, or_id: oid }, options)
    const reply = await withShopId(shopId, ask)
    // Here, since a merchant on a slow line is back at the list before the outcome of his decision is read.
    if (reply.code === 200 && reply.data) publish('refundChanged', reply.data)
    return reply
  }
  const record = useRecord(read, { once: true, shape: recordWith() })

  const { addressList, shop_address_id } = useReturnAddress(shopId)
  onPullDown(() => {
    void addressList.load()
    return record.load()
  })

  const isAskingReason = ref(false)
  const isChoosingAddress = ref(false)
  // Both belong to the application: after a lost reply they would stay open over a refund that is decided.
  watch(
    () => record.data?.or_status,
    () => (isAskingReason.value = isChoosingAddress.value = false),
  )

  async function showSuccess() {
    isAskingReason.value = isChoosingAddress.value = false
    toast('操作成功')
    await record.load()
  }

  const decisionWith = (more: { remark?: string; shop_address_id?: number }) => ({
    readAgain: read,
    onChanged: (refund: ShopRefund) => (record.data = refund),
    fields: { shop_id: shopId || currentShop.value?.id, ...more },
  })

  /** Resolves to true once the host has accepted it. */
  const { submit: refuse } = useSubmit(
    async (remark: string) => {
      const refusal = refuseRefund({ meant: record.data!, ...decisionWith({ remark }) })
      await accepted(refusal.finally(loading()))
      await showSuccess()
      return true
    },
    { reread: record },
  )

  /** `state` is the one that the tapped button belongs to. */
  const { submit: agree, busy } = useSubmit(
    async (state: 'applied' | 'agreed') => {
      const meant = { ...record.data!, or_status: refundState[state] }
      const agreement = agreeToRefund({ meant, ...decisionWith({ shop_address_id: shop_address_id.value }) })
      await accepted(agreement.finally(loading()))
      await showSuccess()
    },
    { reread: record },
  )
  return { record, addressList, shop_address_id, isAskingReason, isChoosingAddress, refuse, agree, busy }
}
