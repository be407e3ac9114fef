import type { Rereadable } from '@/common/data/reread'
import { useSubmit } from '@/common/data/submit'
import { request } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { currentShop, withShop } from '../current'
import { outcomeText } from '../outcome'
import { refuseRefund } from './decisions'

/** It goes through `withShop` so that the shop's type is known when a decision follows. */
export const readOlderRefund = (or_id: string) =>
  withShop(() => request('order/orderDetails', { or_id }, { isBusiness: 1, isReturn: 1 }))

export const olderDecision = () => ({ shop_type: currentShop.value?.kind.type })

/** The older pages refuse at once, without a reason, and go two pages back. Their address may lack the refund's number. */
export function useOlderRefusal(or_id: string, reread?: Rereadable) {
  const page = usePage()
  return useSubmit(
    async () => {
      const { data, ...found } = await readOlderRefund(or_id)
      const { code, msg } = data?.or_sn ? await refuseRefund({ or_sn: data.or_sn, ...olderDecision() }) : found
      toast(outcomeText(code === 200, msg), { ms: 1000 })
      if (code === 200) await page.close(2)
    },
    { reread },
  )
}
