import dayjs from 'dayjs'

/** A coupon that the user holds, as `coupon/index` lists it. */
export interface Coupon {
  id: number
  end_at: string
  coupon_info: {
    name: string
    /** 0 cash, 1 discount, 2 the full amount. */
    type: number
    /** Yuan, or the percent that are still paid. */
    type_value: number | string
    /** From which amount it counts; 0: from any. */
    doorsill_value: number | string
    is_donate: 0 | 1
    /** 4: for activities, else for goods. */
    use_type: number
  }
}

export function couponWorth({ type, type_value }: Pick<Coupon['coupon_info'], 'type' | 'type_value'>) {
  if (type === 0) return `￥${type_value}`
  if (type === 1) return `${Math.round(Number(type_value) / 10)}折`
  return type === 2 ? '全额' : ''
}
export const validUntil = ({ end_at }: Coupon) => `有效期至 ${dayjs(end_at).format('YYYY-MM-DD')}`
