import { until } from '@vueuse/core'
import { computed, reactive, ref, shallowRef, toValue, watch, type MaybeRefOrGetter, type WatchSource } from 'vue'
import { repeatable, Unanswered, type PageOf } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { onPullDown } from '@/kit/pages'
import { quietly } from '@/kit/quiet'
import { slideEnd } from '@/kit/slide'
import { networkErrorText } from '@/kit/unanswered'
import { useOnTop } from '../navigation/onTop'
import { joinRetries } from './retries'
import { isSame, keepCurrent, type CurrentOptions } from './current'

export interface ListOptions<Row = unknown> extends CurrentOptions {
  /** Every reload, also that of a pull-down, empties the list as it starts. Where only some do, call `reset()` for them. */
  clearFirst?: boolean
  /** A failure isn't toasted. Nor is one that comes when the user is on another page. */
  silent?: boolean
  /** The page takes no taps while a failure's toast shows. */
  masksRefusal?: boolean
  /** Nothing is requested at the bottom after the last page. Left out: each arrival there looks for rows added since. */
  stopsAtEnd?: boolean
  /** Loads at once; false: the first `reload()` does. */
  immediate?: boolean
  /** False: pull-to-refresh doesn't reload this list. */
  pullDown?: boolean
  /** What the rows depend on, such as a tab or a filter's `applied`: when it changes, the list begins anew. */
  of?: WatchSource | WatchSource[]
  /** The search field. Each reload takes its text; the next pages keep that word, whatever has been typed since. */
  word?: MaybeRefOrGetter<string>
  /**
   * Whether the list has ended, for a reply with rows but without `last_page`. Left out: once it holds `total` rows, or
   * with an empty page.
   */
  hasEnded?: (rows: Row[]) => boolean
  /** What no other row of the list has. Left out: its `id`, or else all that it holds. */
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

const idOf = (row: unknown) => (row as { id?: unknown }).id ?? undefined
const defaultKey = (row: unknown) => idOf(row) ?? JSON.stringify(row)

/** `isLast` is undefined if the reply doesn't tell. */
function readPage<Row>({ data }: ListReply<Row>, page: number) {
  const { data: rows, current_page = page, last_page } = Array.isArray(data) ? { data } : { ...data }
  if (!rows?.length) return { rows: [], isLast: true }
  return { rows, isLast: typeof last_page === 'number' ? current_page >= last_page : undefined }
}

/** Some stand in `data`, others beside it. */
function fieldsOf<Row, Fields>({ data, ...beside }: ListReply<Row, Fields>): (Paging & Fields) | undefined {
  return data ? { ...(beside as object as Fields), ...(Array.isArray(data) ? {} : data) } : undefined
}

/** Rows that the host hands out page by page. One load runs at a time; a reload drops the reply that it overtakes. */
export function usePagedList<Row, Fields = unknown>(
  ask: (page: number, word: string) => Promise<ListReply<Row, Fields>>,
  options: ListOptions<NoInfer<Row>> = {},
) {
  const { clearFirst, once, silent, stopsAtEnd, immediate = true, pullDown = true } = options
  const { word = '', key = defaultKey, hasEnded } = options
  /** Asked without a page, the host sends all rows at once. */
  const isWhole = !ask.length
  const mayGrow = !stopsAtEnd && !isWhole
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
  /** The latest of them that asked for page 1. */
  let lastReload = 0
  const isAsking = ref(false)
  const isOnTop = useOnTop()
  /** The page has returned since the rows were read. */
  const isOutdated = ref(false)
  const isRereading = ref(false)
  let pageSize = 1
  const droppedKeys = new Set<unknown>()
  /** By how many rows the host's pages have moved up since the last one was read. */
  let shift = 0

  async function load(page: number) {
    const mine = ++asked
    if (page === 1) lastReload = mine
    // Asking past the end mostly finds nothing, so the foot goes on saying that the list has ended.
    const isPastEnd = page > 1 && state.value === 'end'
    const isRetry = state.value === 'failed'
    if (!isPastEnd) state.value = 'loading'
    isAsking.value = true
    if (isRetry) retryOthers()
    // Rows that have moved up lie on pages that were read already: read those again.
    const first = Math.max(1, page - Math.ceil(shift / pageSize))
    const pages = Array.from({ length: page - first + 1 }, (_, i) => first + i)
    let tells = !silent
    const fail = (text: string | false) => {
      if (state.value !== 'end') state.value = 'failed'
      if (text !== false && tells) toast(text, { mask: options.masksRefusal })
    }
    try {
      const replies = await repeatable(() => Promise.all(pages.map(number => ask(number, searchedWord.value)))).finally(
        () => (tells &&= isOnTop()),
      )
      await slideEnd()
      if (mine !== asked) return
      const refusal = replies.find(({ code }) => code !== 200)
      if (refusal) return fail(refusal.msg)
      take(page, replies, page === 1 ? [] : rows.value)
      if (page === 1) loaded.value++
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
      if (mine === asked) fail(error.why === 'failed' && networkErrorText)
    } finally {
      if (mine === asked) isAsking.value = false
    }
  }

  /** Adds to the `kept` rows. The last reply is that of `page`; those before it are of pages read again. */
  function take(page: number, replies: ListReply<Row, Fields>[], kept: Row[]) {
    const { data } = replies.at(-1)!
    if (page === 1 || data) fields.value = fieldsOf(replies.at(-1)!)
    const last = readPage(replies.at(-1)!, page)
    // A page repeats rows that newer ones have moved onto it, and all of its rows if a drop calls for it again. Without an
    // id, two rows may well be equal, such as the incomes of one day: they are compared only after a drop.
    const identify = droppedKeys.size ? key : (options.key ?? idOf)
    const known = new Set([...droppedKeys, ...kept.map(identify)])
    known.delete(undefined)
    const found = replies.flatMap(reply => readPage(reply, page).rows).filter(row => !known.has(identify(row)))
    const held = [...kept, ...found]
    const hasAll = () => hasEnded?.(held) ?? held.length >= Number(fields.value?.total ?? Infinity)
    const isLast = isWhole || (last.isLast ?? (!found.length || hasAll()))
    if (!kept.length || !isLast || found.length) rows.value = held
    if (page === 1) pageSize = last.rows.length || 1
    else shift = 0
    next = last.rows.length ? page + 1 : page
    state.value = isLast ? 'end' : 'idle'
  }

  /**
   * Reads the first page and those in view again, without a sign of it. `view` is the part of the rows that is on the
   * screen, from 0 to 1. Changed rows are replaced in their place; the list begins anew, up to the last page in view, only
   * if rows have come, gone or moved.
   */
  async function reread(view: [from: number, to: number]) {
    const mine = ++asked
    const before = rows.value
    const pageAt = (part: number) => Math.min(Math.floor((part * before.length) / pageSize) + 1, Math.max(1, next - 1))
    const [from, to] = view.map(pageAt) as typeof view
    const upToView = Array.from({ length: to }, (_, i) => i + 1)
    const inView = upToView.filter(page => page === 1 || page >= from)

    let replies = await readQuietly(inView)
    const found = replies.flatMap(reply => readPage(reply, 1).rows)
    const shown = inView.flatMap(page => before.slice((page - 1) * pageSize, page * pageSize))
    const haveMoved = !loaded.value || !isSame(found.map(key), shown.map(key))
    if (haveMoved && inView.length < to) replies = await readQuietly(upToView)
    await slideEnd()
    // The next page or a change of the user's has come meanwhile, and these replies may be older.
    if (mine !== asked || rows.value !== before) return void (isOutdated.value = lastReload < mine)

    if (haveMoved) {
      droppedKeys.clear()
      shift = 0
      take(to, replies, [])
      loaded.value ||= 1
    } else {
      const news = new Map(found.filter((row, i) => !isSame(row, shown[i])).map(row => [key(row), row]))
      if (news.size) rows.value = before.map(row => news.get(key(row)) ?? row)
      fields.value = fieldsOf(replies[0]!)
    }
  }
  function rereadInView(view: [from: number, to: number]) {
    isOutdated.value = false
    isRereading.value = true
    return reread(view).finally(() => (isRereading.value = false))
  }
  /**
   * Reads the row's page again and tells whether the host still lists the row, for an action that would only flip its
   * state. Where the page can't be read, the action will say what is wrong.
   */
  async function stillHolds(row: Row) {
    await until(isAsking).toBe(false)
    const indexOf = () => rows.value.findIndex(other => key(other) === key(row))
    const place = (indexOf() + 0.5) / rows.value.length
    try {
      await rereadInView([place, place])
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
    }
    return indexOf() >= 0
  }
  async function readQuietly(pages: number[]) {
    const replies = await quietly(() => Promise.all(pages.map(page => ask(page, searchedWord.value))))
    if (replies.some(({ code }) => code !== 200)) throw new Unanswered('refused')
    return replies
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
    if (!isAsking.value && (state.value !== 'end' || mayGrow)) await load(next)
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
    else if (isAsking.value && next > 1) void load(next)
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
  if (immediate) void reload()
  if (options.of) watch(options.of, () => reset(), { flush: 'sync' })
  /** Has `<PagedList>` read again what it shows, as soon as it is shown. */
  const refresh = () => void (isOutdated.value = true)
  // A further page doesn't count: its foot may ask for one as the page returns.
  keepCurrent({ refresh, reads: () => lastReload }, { once })
  const awaitsReread = computed(() => isOutdated.value && !isAsking.value && !isRereading.value)
  const actions = { reload, reset, clear, more, drop, patch, refresh, rereadInView, stillHolds, snapshot, restore }
  return reactive({ rows, fields, state, loaded, searchedWord, awaitsReread, ...actions })
}
