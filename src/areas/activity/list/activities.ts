import { usePagedList, type ListOptions, type ListReply } from '@/common/data/list'
import type { BaseRow } from '../api'
import { onSignedUp } from '../signUp/signedUp'
import type { ListKind } from './kinds'

/** Activities or camps, for `<ActivityCard>`. A sign-up shows at once. */
export function useActivities<Row extends BaseRow>(
  kind: ListKind<Row>,
  ask: (page: number, word: string) => Promise<ListReply<Row>>,
  options: ListOptions<Row>,
) {
  const list = usePagedList<Row>(ask, options)
  onSignedUp(kind.source, ({ id }) => {
    const row = list.rows.find(other => String(other.id) === String(id))
    if (row) list.patch(row, { is_sign: 1 } as Partial<Row>)
  })
  return list
}
