import { watch } from 'vue'
import { usePagedList } from '@/common/data/list'
import { useRowSubmit } from '@/common/data/rowSubmit'
import type { ToggleEvent } from '@/common/data/toggle'
import { accepted, type PageOf, type Reply } from '@/config/request'
import { listen } from '@/kit/events'

interface SavedKind<Row> {
  read: (page: number) => Promise<Reply<{ reply: PageOf<Row> }>>
  idOf: (row: Row) => number
  toggle: (id: number) => Promise<Reply<{}>>
  /** Tells of toggles on other pages. */
  event: ToggleEvent
}

/**
 * Favourites or followed shops. The host only toggles, so `remove` sends nothing for a row that may
 * have gone already: the toggle would bring it back.
 */
export function useSavedList<Row>({ read, idOf, toggle, event }: SavedKind<Row>) {
  const list = usePagedList(read, { once: true, key: idOf, silent: true, stopsAtEnd: true })
  const goneElsewhere = new Set<number>()

  listen(event, ({ id, isKept }) => (isKept ? goneElsewhere.delete(Number(id)) : goneElsewhere.add(Number(id))))
  watch(
    () => list.loaded,
    () => goneElsewhere.clear(),
    { flush: 'sync' },
  )

  const remove = useRowSubmit(
    async (row: Row) => {
      if (goneElsewhere.has(idOf(row))) return list.drop(row)
      if (!(await list.stillHolds(row))) return // removed on another phone
      await accepted(toggle(idOf(row)))
      list.drop(row)
    },
    () => list,
  )
  return { list, remove }
}
