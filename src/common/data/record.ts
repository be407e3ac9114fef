import { reactive, ref, shallowRef } from 'vue'
import { repeatable, Unanswered } from '@/config/request'
import { toast } from '@/kit/dialogs'
import type { Shape } from '@/kit/shape'
import { slideEnd } from '@/kit/slide'
import { joinRetries } from './retries'

interface RecordOptions {
  /** A refusal isn't toasted. */
  silent?: boolean
  /** Loads at once; false: the first `load()` does. */
  immediate?: boolean
  /** Shows the reply even while the page slides: for what is cheap to draw, such as a title. */
  duringSlide?: boolean
  /** A success with any other `data`, such as null or `[]` in place of a record, counts as a failure. */
  shape?: Shape
}

/** Loads the single record that a page shows. `<RecordView>` renders it, with its loading and failure states. */
export function useRecord<T>(
  ask: () => Promise<{ code: number; msg: string; data: T }>,
  { silent, immediate = true, duringSlide, shape = () => true }: RecordOptions = {},
) {
  const data = shallowRef<T>()
  const failed = ref(false)
  let latestRequest = 0
  async function load() {
    const requestId = ++latestRequest
    const isRetry = failed.value
    failed.value = false
    if (isRetry) retryOthers()
    try {
      const reply = await repeatable(ask)
      if (!duringSlide) await slideEnd()
      if (requestId !== latestRequest) return // a newer request has started
      if (reply.code === 200 && shape(reply.data)) return void (data.value = reply.data)
      if (reply.code !== 200 && !silent) toast(reply.msg)
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
    }
    if (requestId === latestRequest) failed.value = true
  }
  /** Loads only if the last load failed. */
  async function retry() {
    if (failed.value) await load()
  }
  const retryOthers = joinRetries(retry)
  if (immediate) void load()
  return reactive({ data, failed, load, retry })
}
