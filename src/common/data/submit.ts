import { computed, ref, watch } from 'vue'
import { refusals } from '@/config/relogin'
import { toast } from '@/kit/dialogs'
import { isLateTap, isRepeatedTap, markPause } from '@/kit/doubleTap'
import { ownPage } from '@/kit/pages'
import { networkErrorText } from '@/kit/unanswered'
import { isSame, reportActionEnd } from './current'
import { isLost } from './lost'
import { contentOf, refresh, reload, tellIfMoved, type Rereadable } from './reread'
import { useUnsaved } from './unsaved'

export interface SubmitOptions {
  /** The toast when no answer came. */
  lost?: string
  /**
   * The record or list that shows the action's result. It is read again when no answer came. If that fails too, the
   * next call reads it first, and sends only if it turns out unchanged. After a refusal it is read again too.
   */
  reread?: Rereadable
  /** False: a refusal reloads nothing. Otherwise `reread` is read again without a sign of it, or else the whole page. */
  rereadsRefused?: boolean
  /** Runs once `reread` is current again, and when it has changed after a refusal. It counts as busy. */
  onReread?: () => unknown
  /** No answer came, so the host may have acted: tell other pages, or open the one that shows it. It counts as busy. */
  onLost?: () => unknown
  /** Once `send` has returned true it stays busy: for a page that is still shown for a moment after its success. */
  once?: boolean
  /** What would take minutes to enter again, such as several fields or pictures: a back press asks before it is lost. */
  input?: () => unknown
  /** It only opens or reads what comes next, so it takes every tap. Without other options that is `useOpening`. */
  quick?: boolean
}

/**
 * For actions that must not run twice: pay, send, publish, withdraw. Calls made while one is running do nothing, nor do
 * taps that may have been meant for something else (`isRepeatedTap`) or for the state before the last call (`isLateTap`):
 * they would undo it or do it twice. Bind `busy` to the button. A lost reply is toasted, and the form keeps its state. A
 * request that makes a new record goes through `sendOnce`.
 */
export function useSubmit<Sent extends unknown[], Result>(
  send: (...sent: Sent) => Promise<Result>,
  options: SubmitOptions = {},
  page = ownPage(),
) {
  const { lost = networkErrorText, reread, rereadsRefused = true, onReread, onLost, once, input, quick } = options
  const running = ref(false)
  /** What `reread` held when an answer was lost. While it holds that still, the next call reads it first. */
  let unread: { content: unknown } | undefined
  const isOutdated = () => !!unread && unread.content === contentOf(reread)
  /** `reread` will show later what has become of the last action: after a refusal, or once the network is back. */
  let awaitsOutcome = false
  let isFinal = false
  let endedAt = -Infinity
  if (input) useUnsaved(() => !isFinal && input(), { isSending: () => running.value })

  if (onReread)
    watch(
      () => contentOf(reread),
      () => {
        if (awaitsOutcome) void onReread()
        awaitsOutcome = false
      },
    )
  async function readAgain() {
    if (!reread) return
    unread = { content: contentOf(reread) }
    if (await reload(reread)) await onReread?.()
    else unread = { content: contentOf(reread) } // a list may have been emptied
  }
  /** After a lost answer. True if the host still has what the tap was decided on, which is `before`. */
  async function showOutcome(before: unknown) {
    await readAgain()
    if (isOutdated()) return false
    const now = contentOf(reread)
    await tellIfMoved(before, now, page)
    return isSame(before, now)
  }

  async function submit(...sent: Sent): Promise<Result | undefined> {
    if (running.value || (!quick && (isRepeatedTap() || isLateTap(endedAt)))) return undefined
    running.value = true
    let isRefused = false
    awaitsOutcome = false
    const before = contentOf(reread)
    try {
      if (isOutdated() && !(await showOutcome(before))) {
        if (isOutdated()) toast(networkErrorText) // still no answer
        return undefined
      }
      const { count } = refusals
      const result = await send(...sent).finally(() => (isRefused = rereadsRefused && refusals.count > count))
      isFinal = !!once && result === true
      return result
    } catch (error) {
      if (!isLost(error)) return undefined
      isRefused = false
      toast(lost)
      await Promise.all([onLost?.(), showOutcome(before)])
      return undefined
    } finally {
      running.value = isFinal
      endedAt = performance.now()
      markPause('action ended')
      awaitsOutcome = isRefused || isOutdated()
      if (isRefused && reread) refresh(reread)
      if (page) reportActionEnd(page, isRefused && !reread)
    }
  }
  return {
    submit,
    busy: computed(() => running.value),
    /** Treats `reread` as after a lost answer: for a success that has changed it, or a payment that ends as "lost". */
    readAgain,
  }
}

/** For an action that only opens or reads what comes next. Calls made while one is running do nothing; every other tap counts. */
export const useOpening = <Sent extends unknown[], Result>(open: (...sent: Sent) => Promise<Result>) =>
  useSubmit(open, { quick: true })
