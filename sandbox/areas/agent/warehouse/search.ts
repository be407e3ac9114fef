import type { TimeRange } from '@/areas/agent/warehouse/api'
import { inPeriod } from '../../../core/period'
import type { Person } from '../../../core/people'
import { byNewest } from '../../../core/rows'
import { itemOf, movements, ownWarehouse } from './stock'
import type { Movement } from './types'

export const inRange = ({ start_at = '', end_at = '' }: Partial<TimeRange>, at: number) =>
  inPeriod(`${start_at},${end_at}`, at)
/** Whether a list joined by "," names the value. An empty list names everything. */
export const isAmong = (list: string | undefined, value: number) => !list || list.split(',').includes(String(value))

type Query = Partial<TimeRange> & { cloud_store_id: string; csg_id?: string }

/** The caller's movements that fit the goods and the times, newest first. A way's number is its place in `kinds`. */
export function findMovements(user: Person, query: Query, kinds: Movement['kind'][], ways?: string) {
  const { id } = ownWarehouse(user, query.cloud_store_id)
  return movements
    .filter(
      one =>
        kinds.includes(one.kind) &&
        itemOf(one).warehouse === id &&
        isAmong(ways, kinds.indexOf(one.kind)) &&
        isAmong(query.csg_id, one.item) &&
        inRange(query, one.at),
    )
    .toSorted(byNewest)
}
