import { modal } from '@/kit/dialogs'

/**
 * Prices a sign-up with the coupon that was chosen before its form. The host may refuse that coupon only now, as one that
 * has expired or been used on another phone; the user then goes on without it, or the filled form would be lost.
 */
export function useChosenCoupon(chosen = '') {
  let coupon = chosen
  return async function withCoupon<Reply extends { code: number; msg?: string } | undefined>(
    price: (coupon: string) => Promise<Reply>,
  ) {
    const reply = await price(coupon)
    if (!coupon || !reply || reply.code === 200 || !reply.msg?.includes('券')) return reply
    if (!(await modal({ title: reply.msg, content: '不使用优惠券，继续报名？', ok: '继续报名' }))) return undefined
    coupon = ''
    return price(coupon)
  }
}
