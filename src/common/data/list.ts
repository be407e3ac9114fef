import { reactive, ref, shallowRef, toValue, type MaybeRefOrGetter } from 'vue'
import { repeatable, Unanswered, type PageOf } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { onPullDown, onShow } from '@/kit/pages'
import { slideEnd } from '@/kit/slide'
import { networkErrorText } from '@/kit/unanswered'
import { joinRetries } from './retries'

export interface ListOptions<Row = unknown> {
  /** Empties the list as a reload starts, for rows that would be wrong meanwhile. */
  clearFirst?: boolean
  /** Loads page 1 again whenever the page shows. */
  reloadOnShow?: boolean
  /** A refusal isn't toasted. */
  silent?: boolean
  /** The page takes no taps while a failure's toast shows. */
  masksRefusal?: boolean
  /** Keeps requesting at the bottom after the last page, since rows may have been added. */
  pastEnd?: boolean
  /** Loads at once; false: the first `reload()` does. */
  immediate?: boolean
  /** False: pull-to-refresh doesn't reload this list. */
  pullDown?: boolean
  /** The search field. Each reload takes its text; the next pages keep that word, whatever has been typed since. */
  word?: MaybeRefOrGetter<string>
  /** Whether the list has ended, for a reply with rows but without `last_page`. Left out: it has. */
  hasEnded?: (rows: Row[]) => boolean
  /** Identifies a row for `drop` and `patch`. Left out: its `id`, or else all that it holds. */
  key?: (row: Row) => unknown
}

type Paging = Partial<Omit<PageOf<unknown>, 'data'>>
export interface ListReply<Row, Fields = unknown> {
  code: number
  msg: string
  data: Row[] | (Paging & Fields & { data: Row[] }) | null
}

interface ListSnapshot<Row> {
  rows: Row[]
  /** The last page that was read; 0: none. */
  page: number
  word: string
  isEnded: boolean
}

export type PagedListOf<Row> = ReturnType<typeof usePagedList<Row>>

const defaultKey = (row: unknown) => (row as { id?: unknown }).id ?? JSON.stringify(row)

/** `isLast` is undefined if the reply doesn't tell. */
function readPage<Row>({ data }: ListReply<Row>, page: number) {
  const { data: rows, current_page = page, last_page } = Array.isArray(data) ? { data } : { ...data }
  if (!rows?.length) return { rows: [], isLast: true }
  return { rows, isLast: typeof last_page === 'number' ? current_page >= last_page : undefined }
}

/** Rows that the host hands out page by page. One load runs at a time; a reload drops the reply that it overtakes. */
export function usePagedList<Row, Fields = unknown>(
  ask: (page: number, word: string) => Promise<ListReply<Row, Fields>>,
  options: ListOptions<NoInfer<Row>> = {},
) {
  const { clearFirst, reloadOnShow, silent, pastEnd = false, immediate = true, pullDown = true } = options
  const { word = '', key = defaultKey, hasEnded = () => true } = options
  const rows = shallowRef<Row[]>([])
  /** What stood beside the rows in the last reply that was taken, such as `total`. */
  const fields = shallowRef<Paging & Fields>()
  /** "failed": the last load failed; `more` retries it. */
  const state = ref<'idle' | 'loading' | 'end' | 'failed'>('idle')
  /** How often page 1 has arrived since the list was last emptied: 0 is the time for skeletons. */
  const loaded = ref(0)
  /** The word that the rows were asked for with. */
  const searchedWord = ref('')
  let next = 1
  let asked = 0
  let isAsking = false
  let pageSize = 1
  const droppedKeys = new Set<unknown>()
  /** By how many rows the host's pages have moved up since the last one was read. */
  let shift = 0

  async function load(page: number) {
    const mine = ++asked
    // Asking past the end mostly finds nothing, so the foot goes on saying that the list has ended.
    const isPastEnd = page > 1 && state.value === 'end'
    const isRetry = state.value === 'failed'
    if (!isPastEnd) state.value = 'loading'
    isAsking = true
    if (isRetry) retryOthers()
    // Rows that have moved up lie on pages that were read already: read those again.
    const first = Math.max(1, page - Math.ceil(shift / pageSize))
    const pages = Array.from({ length: page - first + 1 }, (_, i) => first + i)
    const fail = (text: string | false) => {
      if (state.value !== 'end') state.value = 'failed'
      if (text !== false && !silent) toast(text, { mask: options.masksRefusal })
    }
    try {
      const replies = await repeatable(() => Promise.all(pages.map(number => ask(number, searchedWord.value))))
      await slideEnd()
      if (mine !== asked) return
      const refusal = replies.find(({ code }) => code !== 200)
      if (refusal) fail(refusal.msg)
      else take(page, replies)
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
      if (mine === asked) fail(error.why === 'failed' && networkErrorText)
    } finally {
      if (mine === asked) isAsking = false
    }
  }

  /** The last reply is that of `page`; those before it are of pages read again. */
  function take(page: number, replies: ListReply<Row, Fields>[]) {
    const { data } = replies.at(-1)!
    if (page === 1 || data) fields.value = data && !Array.isArray(data) ? data : undefined
    const last = readPage(replies.at(-1)!, page)
    const kept = page === 1 ? [] : rows.value
    let found = replies.flatMap(reply => readPage(reply, page).rows)
    if (droppedKeys.size) {
      const known = new Set([...droppedKeys, ...kept.map(key)])
      found = found.filter(row => !known.has(key(row)))
    }
    const isLast = last.isLast ?? hasEnded([...kept, ...found])
    if (page === 1 || !isLast || found.length) rows.value = [...kept, ...found]
    if (page === 1) {
      loaded.value++
      pageSize = last.rows.length || 1
    } else shift = 0
    next = last.rows.length ? page + 1 : page
    state.value = isLast ? 'end' : 'idle'
  }

  /** Empties the list; the next load is that of page 1. */
  function clear() {
    rows.value = []
    fields.value = undefined
    loaded.value = 0
    next = 1
    if (state.value === 'end') state.value = 'idle'
  }
  function restart(emptyFirst: boolean | undefined) {
    if (emptyFirst) clear()
    droppedKeys.clear()
    shift = 0
    return load((next = 1))
  }
  function reload() {
    searchedWord.value = toValue(word)
    return restart(clearFirst)
  }
  /** A reload that first empties the list: for another tab, filter or word, under which the present rows would be wrong. */
  function reset() {
    searchedWord.value = toValue(word)
    return restart(true)
  }
  async function more() {
    if (!isAsking && (state.value !== 'end' || pastEnd)) await load(next)
  }
  const retryOthers = joinRetries(() => state.value === 'failed' && more())
  /** Takes out rows that have left the host's list too. The next page then skips none of those that moved up. */
  function drop(...gone: Row[]) {
    for (const row of gone) droppedKeys.add(key(row))
    const staying = rows.value.filter(row => !droppedKeys.has(key(row)))
    shift += rows.value.length - staying.length
    rows.value = staying
    if (!staying.length && state.value !== 'end') void restart(true)
    // The page that is on its way may have been cut after the rows left.
    else if (isAsking && next > 1) void load(next)
  }
  /** Shows a change that the host has accepted, without reading the list again. */
  function patch(row: Row, changes: Partial<Row>) {
    rows.value = rows.value.map(other => (key(other) === key(row) ? { ...other, ...changes } : other))
  }

  /** What `restore` needs to show the list again as it is now. */
  const snapshot = (): ListSnapshot<Row> => ({
    rows: rows.value,
    page: next - 1,
    word: searchedWord.value,
    isEnded: state.value === 'end',
  })
  /** Goes on from a snapshot, without asking the host. */
  function restore(saved: ListSnapshot<Row>) {
    rows.value = saved.rows
    searchedWord.value = saved.word
    next = saved.page + 1
    loaded.value = Math.min(saved.page, 1)
    state.value = saved.isEnded ? 'end' : 'idle'
  }

  if (pullDown)
    onPullDown(() => {
      retryOthers()
      return reload()
    })
  if (reloadOnShow) onShow(reload)
  else if (immediate) void reload()
  const actions = { reload, reset, clear, more, drop, patch, snapshot, restore }
  return reactive({ rows, fields, state, loaded, searchedWord, pastEnd, ...actions })
}
