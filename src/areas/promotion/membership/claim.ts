/*
 * Turns a won gift into an order: it loads the host's proposal, lets the user change the address
 * and add a message, and commits both under the proposal's `order_key`. The address in use is the
 * user's pick or else the host's, and the commit reads it at the moment of sending. A successful
 * commit leads to the result page; a refusal refreshes the proposal, so that the next try has a
 * current key.
 */
import { computed, reactive, ref, shallowRef } from 'vue'
import { pickAddress, takeLatePick } from '@/common/address/pick'
import { useKeptForm } from '@/common/data/keptForm'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { useLeave } from '@/common/navigation/leave'
import { request, Unanswered } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { listOf, recordWith } from '@/kit/shape'
import type { GiftClaim } from './api'
import { giftStateOf, useMemberHome } from './home'

/** The order of a won gift. */
export function useGiftClaim(gift_log_id: string) {
  const { close } = usePage()
  const { leave, leaveAgain } = useLeave('pages/order/pay_result')
  const claim = useRecord(() => request('order/confirmVipGift', { gift_log_id }, { method: 'GET' }), {
    once: true,
    silent: true,
    shape: recordWith({ order_list: listOf(recordWith()) }),
  })
  const message = ref('')

  /** An empty address book reports an empty `id`. That is sent too, and the host answers it. */
  const picked = shallowRef<GiftClaim['address']>()
  useKeptForm(reactive({ picked, message }))
  // Must follow `useKeptForm`: a pick that arrived late wins over the kept one, and without a late
  // pick the kept one stays.
  picked.value = takeLatePick() ?? picked.value
  // The host's address counts only if it has an `id`, so an empty record reads as no address and
  // `submit` asks for one. A pick goes first even with an empty `id`.
  const address = computed(() => picked.value ?? (claim.data?.address?.id ? claim.data.address : undefined))
  async function changeAddress() {
    const choice = await pickAddress('order', address.value)
    // The empty texts come first, so they fill in only what the choice leaves out.
    if (choice) picked.value = { name: '', phone: '', address: '', ...choice }
    else if (!address.value?.id) {
      // An empty book may have got its first address, which the host now proposes.
      picked.value = undefined
      await claim.refresh()
    }
  }

  const shops = computed(() =>
    (claim.data?.order_list ?? []).map(shop => ({
      name: shop.shop_name,
      picture: shop.shop_headimage,
      goods: shop.goods_list.map(({ goods_main_image, goods_name, price, buy_count }) => ({
        picture: goods_main_image,
        title: goods_name,
        price,
        count: buy_count,
      })),
    })),
  )

  // Not loaded with the page; it serves to tell, on a reread, whether the gift has been claimed.
  const home = useMemberHome({ immediate: false })

  const { submit, busy } = useSubmit(
    async () => {
      // When `leave` has left a way to repeat it, the order is already placed. Just the move to
      // the result page is run again, as going on would commit a second time.
      if (leaveAgain.value) return leaveAgain.value()
      if (!address.value) return toast('请先选择收货地址')
      const { order_key, order_list } = claim.data!
      // The message goes with the first shop of the order; with an empty `order_list` its
      // `shop_id` is undefined.
      const shop_list = [{ shop_id: order_list[0]?.shop_id, message: message.value }]
      const { code, msg, data } = await request(
        'order/commitVipGift',
        { order_key, address_id: address.value.id, shop_list },
        { movesMoney: true },
      )
      if (code !== 200) {
        void claim.refresh() // the host may refuse an outdated `order_key` every time
        return toast(msg)
      }
      if (!data?.sub_order_ids?.length) throw new Unanswered('failed') // accepted, but the order isn't named
      await leave('pages/order/pay_result', { order_id: data.sub_order_ids[0], table: 'order' })
    },
    { reread: home, onReread: () => giftStateOf(home.data) === 'claimed' && close() },
  )
  return { claim, address, shops, message, changeAddress, submit, busy }
}
