import { watch } from 'vue'
import { usePagedList } from '@/common/data/list'
import { trackOutdated } from '@/common/data/reread'
import type { ToggleEvent } from '@/common/data/toggle'
import { Unanswered, type PageOf, type Reply } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { listen } from '@/kit/events'
import { networkErrorText } from '@/kit/unanswered'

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
  const list = usePagedList(read, { once: true, key: idOf, silent: true })
  const goneElsewhere = new Set<number>()
  const shown = trackOutdated(list)
  const removing = new Set<number>()

  listen(event, ({ id, isKept }) => (isKept ? goneElsewhere.delete(Number(id)) : goneElsewhere.add(Number(id))))
  watch(
    () => list.loaded,
    () => goneElsewhere.clear(),
    { flush: 'sync' },
  )

  async function send(row: Row, id: number) {
    if (goneElsewhere.has(id)) return list.drop(row)
    shown.begin()
    if (shown.isOutdated() && !(await shown.catchUp())) return
    if (!(await list.stillHolds([row]))) return // removed on another phone
    const { code, msg } = await toggle(id)
    if (code === 200) list.drop(row)
    else toast(msg)
  }

  async function remove(row: Row) {
    const id = idOf(row)
    if (removing.has(id)) return
    removing.add(id)
    try {
      await send(row, id)
    } catch (error) {
      if (!(error instanceof Unanswered && error.mayHaveActed)) throw error
      toast(networkErrorText)
      await shown.recover()
    } finally {
      removing.delete(id)
    }
  }
  return { list, remove }
}
