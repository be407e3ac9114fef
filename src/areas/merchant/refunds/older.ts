import type { Rereadable } from '@/common/data/reread'
import { useSubmit } from '@/common/data/submit'
import { request } from '@/config/request'
import { usePage } from '@/kit/pages'
import { acceptedWithToast } from '../accepted'
import { currentShop, withShop } from '../current'
import type { OlderRefund, RefundStage } from './api'
import { refuseRefund } from './decisions'

/** It goes through `withShop` so that the shop's type is known when a decision follows. */
export const readOlderRefund = (or_id: string) =>
  withShop(() => request('order/orderDetails', { or_id }, { isBusiness: 1, isReturn: 1 }))

export const olderDecision = () => ({ shop_type: currentShop.value?.kind.type })

interface RefusalOptions {
  reread?: Rereadable
  /** The refund isn't any more what the merchant saw. */
  onChanged: (refund: OlderRefund) => unknown
}
/** The older pages refuse at once, without a reason, and go two pages back. */
export function useOlderRefusal(or_id: string, { reread, onChanged }: RefusalOptions) {
  const page = usePage()
  return useSubmit(
    async (meant: RefundStage & Pick<OlderRefund, 'or_refund_money'>) => {
      const readAgain = () => readOlderRefund(or_id)
      await acceptedWithToast(refuseRefund({ meant, readAgain, onChanged, fields: olderDecision() }), { ms: 1000 })
      await page.close(2)
    },
    { reread },
  )
}
