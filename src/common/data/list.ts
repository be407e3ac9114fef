import { reactive, ref, shallowRef } from 'vue'
import { repeatable, Unanswered, type PageOf } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { onPullDown, onShow } from '@/kit/pages'

export interface ListOptions {
  /** Empties the list before a reload's reply, for rows that would be wrong meanwhile. */
  clearFirst?: boolean
  /** Loads page 1 again whenever the page shows. */
  reloadOnShow?: boolean
  /** A refusal isn't told. */
  silent?: boolean
  /** Asks on at the bottom even after the last page, since rows may have come since. */
  pastEnd?: boolean
  /** Loads at once; false: the first `reload()` does. */
  immediate?: boolean
  /** False: pulling the page down reloads other things, not this list. */
  pullDown?: boolean
}

interface ListReply<Row> {
  code: number
  msg: string
  data: Row[] | (Partial<Omit<PageOf<Row>, 'data'>> & { data: Row[] })
}

/** Rows that the host hands out page by page. One request runs at a time; a reload drops the reply that it overtakes. */
export function usePagedList<Row>(
  ask: (page: number) => Promise<ListReply<Row>>,
  { clearFirst, reloadOnShow, silent, pastEnd, immediate = true, pullDown = true }: ListOptions = {},
) {
  const rows = shallowRef<Row[]>([])
  /** "failed": the host didn't answer; `more` asks again. */
  const state = ref<'idle' | 'loading' | 'end' | 'failed'>('idle')
  /** How often page 1 has arrived: 0 is the time for skeletons. */
  const loaded = ref(0)
  let next = 1
  let asked = 0

  async function load(page: number) {
    const mine = ++asked
    state.value = 'loading'
    try {
      const { code, msg, data } = await repeatable(() => ask(page))
      if (mine !== asked) return
      state.value = 'idle'
      if (code !== 200) {
        state.value = 'failed'
        if (!silent) toast(msg)
        return
      }
      const { data: found, current_page = page, last_page = page } = Array.isArray(data) ? { data } : data
      rows.value = page === 1 ? found : [...rows.value, ...found]
      next = found.length ? page + 1 : page
      if (page === 1) loaded.value++
      if (!found.length || current_page >= last_page) state.value = 'end'
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
      if (mine !== asked) return
      state.value = 'failed'
      if (error.why === 'failed' && !silent) toast('网络异常，请检查网络')
    }
  }
  const reload = () => {
    if (clearFirst) rows.value = []
    return load((next = 1))
  }
  const more = async () => {
    if (state.value !== 'loading' && (state.value !== 'end' || pastEnd)) await load(next)
  }

  if (pullDown) onPullDown(reload)
  if (reloadOnShow) onShow(reload)
  else if (immediate) void reload()
  return reactive({ rows, state, loaded, reload, more })
}
