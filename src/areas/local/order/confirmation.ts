import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { useKeptForm } from '@/common/data/keptForm'
import { useRecord } from '@/common/data/record'
import { floorCents, toDecimal } from '@/common/money'
import { request } from '@/config/request'
import { actionSheet, toast } from '@/kit/dialogs'
import { onShow, usePage } from '@/kit/pages'
import { recordWith } from '@/kit/shape'
import type { Confirmation, Decimal, ServiceCoupon } from '../api'
import { deduct, type Amounts, type Deduction } from './deductions'
import { useLocalOrder } from './localOrder'

/** By the host's `pay_type`. */
export const payModes = ['到店支付', '在线支付']
/** In the order in which they are taken off. */
export const deductionNames = ['积分：', '福包：']

/** The amounts as the host calculated them. */
function hostAmounts({ shop_list: shop, userPoints, userLucky, total_amount, save_amount }: Confirmation): Amounts {
  const row = (applied: Decimal, cap: Decimal, balance: Decimal) => {
    const money = floorCents(applied)
    return { isOn: money > 0, money, maxMoney: Math.min(floorCents(cap), floorCents(balance)) }
  }
  return {
    rows: [
      row(shop.user_points_money, shop.max_points, userPoints),
      row(shop.user_fubao_money, shop.max_fubao, userLucky),
    ],
    toPay: floorCents(total_amount),
    saved: floorCents(save_amount),
  }
}

/** A service's order: its prices, what the buyer takes off them, and the commit. */
export function useConfirmation() {
  const { goods_id, num } = usePage<'pages/around/confirm_order'>().query
  const record = useRecord(() => request('nearby_order/nearByConfirmOrder', { goods_id, num }), {
    once: true,
    silent: true,
    shape: recordWith({ shop_list: recordWith({ goods_list: recordWith() }) }),
  })
  const { submit, busy, loading, order, payment } = useLocalOrder({
    formatDue: due => toDecimal(floorCents(due)),
    onRefused: record.refresh,
  })
  /** The order exists or is being made, so its terms can't change. */
  const isLocked = computed(() => busy.value || !!order.value)
  // Prices, points and lucky bags may have changed while the buyer was away.
  onShow(() => void (isLocked.value || record.refresh()))

  const total = computed(() => floorCents(record.data?.total))
  const pickedCoupon = shallowRef<ServiceCoupon>()
  const coupon = computed(() => {
    const chosen = pickedCoupon.value ?? record.data?.shop_list.coupon_shop_choose
    return chosen?.coupon_name ? chosen : undefined
  })
  /** The host's amounts stand until the buyer changes something. */
  const recalculated = shallowRef<Amounts>()
  const amounts = computed(() => recalculated.value ?? (record.data && hostAmounts(record.data)))
  const toPay = computed(() => (order.value ? floorCents(order.value.total) : (amounts.value?.toPay ?? 0)))

  const reset_discount = (rows: Deduction[]) =>
    (recalculated.value = deduct(total.value, floorCents(coupon.value?.amount), rows))

  // A coupon may have been used on another phone. What the buyer has chosen stays where it can.
  watch(
    () => record.data,
    now => {
      if (!now) return
      const { coupon_arr } = now.shop_list
      if (!coupon_arr.some(({ id }) => id === pickedCoupon.value?.id)) pickedCoupon.value = undefined
      const chosen = recalculated.value?.rows
      if (chosen) reset_discount(hostAmounts(now).rows.map((row, at) => ({ ...row, isOn: chosen[at]!.isOn })))
    },
  )

  const switchDeduction = (index: number, isOn: boolean) =>
    reset_discount(amounts.value!.rows.map((row, at) => (at === index ? { ...row, isOn } : row)))

  const isBelowMinimum = ({ type_name, satisfy_money }: ServiceCoupon) =>
    type_name === 1 && floorCents(satisfy_money) > total.value

  const show_coupon = ref(false)
  function reset_coupon(next: ServiceCoupon) {
    if (next.id !== coupon.value?.id) {
      if (isBelowMinimum(next)) return toast('不满足使用条件，请选择其他优惠券')
      pickedCoupon.value = next
      reset_discount(amounts.value!.rows)
    }
    show_coupon.value = false
  }

  const payType = ref(1)
  useKeptForm(reactive({ payType, pickedCoupon, recalculated }))
  async function showActionSheet() {
    payType.value = (await actionSheet(payModes)) ?? payType.value
  }

  function submit_order() {
    const [is_points = 0, is_fubao = 0] = amounts.value!.rows.map(({ isOn }) => Number(isOn))
    const sent = {
      goods_id,
      num,
      coupon_id: coupon.value?.id ?? '',
      is_points,
      is_fubao,
      pay_type: payType.value,
      phone: '',
    }
    return submit({
      key: 'service',
      isPaidInShop: payType.value === 0,
      commit: () => request('nearby_order/nearByCommitOrder', sent, { movesMoney: true }),
    })
  }

  return reactive({
    record,
    payment,
    loading,
    isLocked,
    total,
    amounts,
    toPay,
    switchDeduction,
    coupon,
    show_coupon,
    isBelowMinimum,
    reset_coupon,
    payType,
    showActionSheet,
    submit_order,
  })
}
