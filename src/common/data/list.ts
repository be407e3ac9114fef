import { until } from '@vueuse/core'
import { computed, reactive, ref, shallowRef, toValue, watch, type MaybeRefOrGetter, type WatchSource } from 'vue'
import { repeatable, Unanswered, type PageOf } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { onPullDown } from '@/kit/pages'
import { quietly } from '@/kit/quiet'
import { slideEnd } from '@/kit/slide'
import { networkErrorText } from '@/kit/unanswered'
import { useOnTop } from '../navigation/onTop'
import { chunks } from './chunks'
import { isSame, keepCurrent, type CurrentOptions } from './current'
import { isLost } from './lost'
import { joinRetries } from './retries'

export interface ListOptions<Row = unknown> extends CurrentOptions {
  /** Every reload, also that of a pull-down, empties the list as it starts. Where only some do, call `reset()` for them. */
  clearFirst?: boolean
  /** A failure isn't toasted. Nor is one that comes when the user is on another page. */
  silent?: boolean
  /** Nothing is requested at the bottom after the last page. Left out: each arrival there looks for rows added since. */
  stopsAtEnd?: boolean
  /** Loads at once; false: the first `reload()` does. */
  immediate?: boolean
  /** False: pull-to-refresh doesn't reload this list. */
  pullDown?: boolean
  /**
   * What the rows depend on, such as a tab or a filter's `applied`: when it changes, the list begins anew. Where the page
   * takes no taps meanwhile, leave it out and call `reset().finally(loading())` at the change.
   */
  of?: WatchSource | WatchSource[]
  /** The search field. Each reload takes its text; the next pages keep that word, whatever has been typed since. */
  word?: MaybeRefOrGetter<string>
  /** What no other row of the list has. Left out: its `id`. A list without either can't `drop` or `patch` a row. */
  key?: (row: Row) => unknown
}

type Paging = Partial<Omit<PageOf<unknown>, 'data'>>
export interface ListReply<Row, Fields = unknown> {
  code: number
  msg: string
  data: Row[] | (Paging & Fields & { data: Row[] }) | null
}

export type PagedListOf<Row> = ReturnType<typeof usePagedList<Row>>

const idOrAll = (row: unknown) => (row as { id?: unknown }).id ?? row
const range = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, i) => first + i)

const rowsOf = <Row>({ data }: ListReply<Row>) => (Array.isArray(data) ? data : data?.data) ?? []
/** Some stand in `data`, others beside it. */
function fieldsOf<Row, Fields>({ data, ...beside }: ListReply<Row, Fields>): (Paging & Fields) | undefined {
  return data ? { ...(beside as object as Fields), ...(Array.isArray(data) ? {} : data) } : undefined
}

/** Rows that the host hands out page by page. One load runs at a time; a reload drops the reply that it overtakes. */
export function usePagedList<Row, Fields = unknown>(
  ask: (page: number, word: string) => Promise<ListReply<Row, Fields>>,
  options: ListOptions<NoInfer<Row>> = {},
) {
  const { clearFirst, once, silent, stopsAtEnd, immediate = true, pullDown = true, word = '', key = idOrAll } = options
  /** Asked without a page, the host sends all rows at once. */
  const isWhole = !ask.length
  /** What the host's pages held when they were read. */
  const pages = shallowRef<Row[][]>([])
  /** New rows at the host push others onto the next page, which then repeats them. */
  const rows = computed(() => {
    const known = new Set<unknown>()
    return pages.value.flatMap(page => {
      const added = page.filter(row => !known.has(key(row)))
      for (const row of added) known.add(key(row))
      return added
    })
  })
  /** What stood beside the rows in the last reply that was taken, such as `total`. */
  const fields = shallowRef<Paging & Fields>()
  /** "failed": the last load failed; `more` retries it. */
  const state = ref<'idle' | 'loading' | 'end' | 'failed'>('idle')
  /** How often page 1 has arrived since the list was last emptied: 0 is the time for skeletons. */
  const loaded = ref(0)
  /** The word that the rows were asked for with. */
  const searchedWord = ref('')
  /** The keys of rows that stay away until the next reload: the host may go on listing them, such as a revoked refund. */
  const dropped = new Set<unknown>()
  /** The numbers of the pages that the next load reads. Page 1 alone: a reload. */
  let next = [1]
  /** How many loads have begun, and how many of them were reloads. */
  let loads = 0
  let reloads = 0
  const isAsking = ref(false)
  /** The page has returned since the rows were read. */
  const isOutdated = ref(false)
  const isOnTop = useOnTop()

  const read = (numbers: number[]) => Promise.all(numbers.map(page => ask(page, searchedWord.value)))

  async function load() {
    const mine = ++loads
    const numbers = next
    const isReload = numbers.at(-1) === 1
    if (isReload) reloads++
    const isRetry = state.value === 'failed'
    // Asking past the end mostly finds nothing, so the foot goes on saying that the list has ended.
    if (isReload || state.value !== 'end') state.value = 'loading'
    isAsking.value = true
    if (isRetry) retryOthers()
    const fail = (text: string | false) => {
      if (state.value !== 'end') state.value = 'failed'
      if (text !== false && !silent && isOnTop()) toast(text)
    }
    try {
      const replies = await repeatable(() => read(numbers))
      await slideEnd()
      if (mine !== loads) return
      const refusal = replies.find(({ code }) => code !== 200)
      if (refusal) return fail(refusal.msg)
      take(numbers[0]!, replies)
      if (isReload) loaded.value++
    } catch (error) {
      const text = isLost(error) && networkErrorText
      if (mine === loads) fail(text)
    } finally {
      if (mine === loads) isAsking.value = false
    }
  }

  /** Puts the pages of these replies in place of all that the list holds from the page `first` on. */
  function take(first: number, replies: ListReply<Row, Fields>[]) {
    const countBefore = first > 1 ? rows.value.length : 0
    const found = replies.map(rowsOf).filter(page => page.length)
    const staying = found.map(page => page.filter(row => !dropped.has(key(row))))
    pages.value = [...pages.value.slice(0, first - 1), ...staying]
    next = [first + found.length]

    const reply = replies.at(-1)!
    if (first === 1 || reply.data) fields.value = fieldsOf(reply)
    const { current_page = first + replies.length - 1, last_page, total = Infinity } = fields.value ?? {}
    const holdsAll = () => rows.value.length === countBefore || rows.value.length >= Number(total)
    const isLast = typeof last_page === 'number' ? current_page >= last_page : holdsAll()
    state.value = isWhole || isLast || found.length < replies.length ? 'end' : 'idle'
  }

  /**
   * Reads the first page and those in view again, without a sign of it. `view` is the part of the rows that is on the
   * screen, from 0 to 1. Changed rows are replaced in their place; the list begins anew, up to the last page in view, only
   * if rows have come, gone or moved.
   */
  async function rereadInView(view: [from: number, to: number]) {
    const before = { loads, reloads, pages: pages.value }
    isOutdated.value = false
    const pageAt = (part: number) => {
      const row = rows.value[Math.ceil(part * rows.value.length) - 1]!
      return Math.max(1, pages.value.findIndex(page => page.includes(row)) + 1)
    }
    const [from, to] = view.map(pageAt) as typeof view
    const inView = range(1, to).filter(page => page === 1 || page >= from)

    let replies = await quietly(() => read(inView))
    const found = replies.flatMap(rowsOf)
    const shown = inView.flatMap(page => before.pages[page - 1] ?? [])
    const haveMoved = !loaded.value || !isSame(found.map(key), shown.map(key))
    if (haveMoved && inView.length < to) replies = await quietly(() => read(range(1, to)))
    await slideEnd()

    if (replies.some(({ code }) => code !== 200)) return
    // The next page or a change of the user's has come meanwhile, and these replies may be older.
    if (loads !== before.loads || pages.value !== before.pages) {
      isOutdated.value = reloads === before.reloads
    } else if (haveMoved) {
      dropped.clear()
      take(1, replies)
      loaded.value ||= 1
    } else {
      const news = new Map(found.filter((row, i) => !isSame(row, shown[i])).map(row => [key(row), row]))
      if (news.size) change(row => news.get(key(row)) ?? row)
      fields.value = fieldsOf(replies[0]!)
    }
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

  /** Empties the list; the next load is that of page 1. */
  function clear() {
    pages.value = []
    fields.value = undefined
    loaded.value = 0
    next = [1]
    if (state.value === 'end') state.value = 'idle'
  }
  function reload() {
    if (clearFirst) clear()
    dropped.clear()
    searchedWord.value = toValue(word)
    next = [1]
    return load()
  }
  /** A reload that first empties the list: for another tab, filter or word, under which the present rows would be wrong. */
  function reset() {
    clear()
    return reload()
  }
  async function more() {
    if (!isAsking.value && (state.value !== 'end' || !(stopsAtEnd || isWhole))) await load()
  }
  const retryOthers = joinRetries(() => state.value === 'failed' && more())

  /** Takes out rows. Those behind them move up, as they do on the host's pages. */
  function drop(...gone: Row[]) {
    for (const row of gone) dropped.add(key(row))
    const staying = rows.value.filter(row => !dropped.has(key(row)))
    const size = Math.max(1, ...pages.value.map(page => page.length))
    pages.value = chunks(staying, size)
    const isEmptied = !staying.length && state.value !== 'end'
    if (isEmptied) clear()
    // Unless a reload is due, the last page is read again with the next one: the host has moved further rows onto it.
    else if (next.at(-1)! > 1) next = range(Math.floor(staying.length / size) + 1, pages.value.length + 1)
    // What is on its way may be older.
    if (isEmptied || isAsking.value) void load()
  }
  const change = (edit: (row: Row) => Row) => void (pages.value = pages.value.map(page => page.map(edit)))
  /** Shows a change that the host has accepted, without reading the list again. */
  const patch = (row: Row, changes: Partial<Row>) =>
    change(other => (key(other) === key(row) ? { ...other, ...changes } : other))

  /** What `restore` needs to show the list again as it is now. `page` is the last one that was read; 0: none. */
  const snapshot = () => ({
    rows: rows.value,
    page: next.at(-1)! - 1,
    word: searchedWord.value,
    isEnded: state.value === 'end',
  })
  /** Goes on from a snapshot, without asking the host. */
  function restore({ rows, page, word, isEnded }: ReturnType<typeof snapshot>) {
    pages.value = [rows]
    next = [page + 1]
    searchedWord.value = word
    loaded.value = 1
    state.value = isEnded ? 'end' : 'idle'
  }

  if (pullDown)
    onPullDown(() => {
      retryOthers()
      return reload()
    })
  if (immediate) void reload()
  if (options.of) watch(options.of, reset)
  /** Has `<PagedList>` read again what it shows, as soon as it is shown. */
  const refresh = () => void (isOutdated.value = true)
  // A further page doesn't count: its foot may ask for one as the page returns.
  keepCurrent({ refresh, reads: () => reloads }, { once })
  const awaitsReread = computed(() => isOutdated.value && !isAsking.value)
  const actions = { reload, reset, clear, more, drop, patch, refresh, rereadInView, stillHolds, snapshot, restore }
  return reactive({ rows, fields, state, loaded, searchedWord, awaitsReread, ...actions })
}
