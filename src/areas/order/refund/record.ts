import { useRecord } from '@/common/data/record'
import { request } from '@/config/request'
import { onPullDown } from '@/kit/pages'

/** One refund, read at once and on a pull-down. A reply without a record is a failure that keeps what is shown. */
export function useRefund(or_id: string) {
  const record = useRecord(
    async () => {
      const reply = await request('order_operate/orderRefundApplyView', { or_id })
      return reply.data ? reply : { ...reply, code: 0 }
    },
    { silent: true },
  )
  onPullDown(record.load)
  return record
}
