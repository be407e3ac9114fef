import { until } from '@vueuse/core'
import { ref } from 'vue'
import { useRecord } from '@/common/data/record'
import { request } from '@/config/request'
import { onPullDown } from '@/kit/pages'

/** The parcels of an order. A pull-down reads them again and ends with the first trace that follows. */
export function useParcels(order_id = '') {
  const record = useRecord(async () => {
    const reply = await request('order_operate/checkLogisticsGoods', { order_id })
    return { ...reply, data: reply.data ?? [] }
  })
  /** Counts the pull-downs. As part of the cards' keys it makes each ask for its trace anew. */
  const round = ref(0)
  const hasTrace = ref(false)
  onPullDown(async () => {
    await record.load()
    if (record.failed) return
    round.value++
    hasTrace.value = false
    if (record.data?.length) await until(hasTrace).toBe(true)
  })
  return { record, round, hasTrace }
}
