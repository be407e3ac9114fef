import { useRecord } from '@/common/data/record'
import { request } from '@/config/request'
import { onPullDown } from '@/kit/pages'
import { recordWith } from '@/kit/shape'

/** One refund, read at once and on a pull-down. A reply without a record is a failure that keeps what is shown. */
export function useRefund(or_id: string) {
  const record = useRecord(() => request('order_operate/orderRefundApplyView', { or_id }), {
    silent: true,
    shape: recordWith(),
  })
  onPullDown(record.load)
  return record
}
