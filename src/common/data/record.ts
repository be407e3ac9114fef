import { reactive, ref, shallowRef } from 'vue'
import { repeatable, Unanswered } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { ownPage } from '@/kit/pages'
import type { Shape } from '@/kit/shape'
import { quietly } from '@/kit/quiet'
import { slideEnd } from '@/kit/slide'
import { useOnTop } from '../navigation/onTop'
import { joinRetries } from './retries'
import { expectFill } from './unsaved'
import { isSame, keepCurrent, type CurrentOptions } from './current'

export interface RecordOptions<T> extends CurrentOptions {
  /** A refusal isn't toasted. Nor is one that comes when the user is on another page. */
  silent?: boolean
  /** Loads at once; false: the first `load()` does. */
  immediate?: boolean
  /** Shows the reply even while the page slides: for what is cheap to draw, such as a title. */
  duringSlide?: boolean
  /** A success with any other `data`, such as null or `[]` in place of a record, counts as a failure. */
  shape?: Shape
  /** When the host will have another record without anybody's doing, such as the end of a countdown. In ms. */
  changesAt?: (data: T) => number | undefined
}

/** Loads the single record that a page shows. `<RecordView>` renders it, with its loading and failure states. */
export function useRecord<T>(
  ask: () => Promise<{ code: number; msg: string; data: T }>,
  { silent, immediate = true, duringSlide, shape = () => true, changesAt, once }: RecordOptions<NoInfer<T>> = {},
) {
  const page = ownPage()
  const data = shallowRef<T>()
  const failed = ref(false)
  /** The host's reason, if the last load failed by a refusal. */
  const refusal = ref('')
  /** Why the last load failed. */
  let why: Unanswered['why'] = 'failed'
  const isOnTop = useOnTop()
  let latestRequest = 0
  let isLoading = false
  async function load() {
    const requestId = ++latestRequest
    const isRetry = failed.value
    isLoading = true
    why = 'failed'
    failed.value = false
    refusal.value = ''
    if (isRetry) retryOthers()
    try {
      const reply = await repeatable(ask)
      const tells = !silent && isOnTop()
      if (!duringSlide) await slideEnd()
      if (requestId !== latestRequest) return // a newer request has started
      if (reply.code === 200 && shape(reply.data)) {
        data.value = reply.data
        expectFill(page)
        return
      }
      if (reply.code !== 200) {
        why = 'refused'
        refusal.value = reply.msg
        if (tells) toast(reply.msg)
      }
    } catch (error) {
      // An answer that lacks what its reader needs is a failure too: the page would stay empty.
      if (!(error instanceof Unanswered)) reportError(error)
      else if (requestId === latestRequest) why = error.why
    } finally {
      if (requestId === latestRequest) isLoading = false
    }
    if (requestId === latestRequest) failed.value = true
  }
  /** Reads again without a sign of it: the page shows the new state, or goes on as it is. */
  async function refresh() {
    if (isLoading) return
    if (data.value === undefined && !failed.value) return load() // there is nothing to go on with
    const requestId = ++latestRequest
    const before = data.value
    const reply = await quietly(ask)
    await slideEnd()
    // What the page has read or changed meanwhile is newer.
    if (requestId !== latestRequest || data.value !== before || reply.code !== 200 || !shape(reply.data)) return
    failed.value = false
    refusal.value = ''
    if (!isSame(reply.data, before)) data.value = reply.data
  }
  /**
   * For an action that needs the record: `record.data ?? (await record.readNow())`. Without it the action ends, and
   * `useSubmit` tells of a lost reply. A refusal has been toasted, or is none of the user's business (`silent`).
   */
  async function readNow() {
    await load()
    if (failed.value) throw new Unanswered(why)
    if (data.value === undefined) throw new Unanswered('dropped') // a newer request has started
    return data.value as Exclude<T, undefined>
  }
  /** Loads only if the last load failed. */
  async function retry() {
    if (failed.value) await load()
  }
  const retryOthers = joinRetries(retry)
  if (immediate) void load()
  const due = () => (data.value === undefined ? undefined : changesAt?.(data.value))
  keepCurrent({ refresh, reads: () => latestRequest, changesAt: due }, { once })
  return reactive({ data, failed, refusal, load, readNow, retry, refresh })
}
