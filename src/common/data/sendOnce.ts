import { onScopeDispose, ref, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { marked, Unanswered } from '@/config/request'
import { address, ownPage, usePage } from '@/kit/pages'
import { forgetKeptForm } from './keptForm'
import { keptText, unansweredMark } from './keptText'
import { requireCode } from './reply'
import { confirmResend } from './resend'

/**
 * Wraps the request that makes a new record, such as a comment or an address. If its answer is lost, the record may
 * exist, so the user is asked before the next call. Wrap that request alone: a failed upload or check makes nothing.
 * `subject` is that of the form's `keptText`, if it has one: the question then outlasts the page, as the text does, until
 * the field is emptied.
 */
export function sendOnce<Sent extends unknown[], Reply extends { code: number }>(
  send: (...sent: Sent) => Promise<Reply>,
  subject?: MaybeRefOrGetter<string | undefined>,
) {
  const page = ownPage()
  /** Without a subject the question lasts as long as the page, which comes back alone if the phone has ended the app. */
  const lasting = keptText(page && unansweredMark(address(page.route, page.query)))
  const passing = ref(page && !usePage().below ? lasting.value : '')
  watch(passing, text => (lasting.value = text), { flush: 'sync' })
  if (page) onScopeDispose(() => (lasting.value = ''))
  return async (...sent: Sent) => {
    const name = toValue(subject)
    const unanswered = name === undefined ? passing : keptText(unansweredMark(name))
    if (unanswered.value && !(await confirmResend())) throw new Unanswered('dropped')
    const mark = { set: () => void (unanswered.value = 'sent'), clear: () => void (unanswered.value = '') }
    mark.set() // already now, since the phone may end the app before the answer
    try {
      const reply = requireCode(await marked(mark, () => send(...sent)))
      mark.clear()
      if (page && reply.code === 200) forgetKeptForm(page)
      return reply
    } catch (error) {
      if (error instanceof Unanswered && !error.mayHaveActed) mark.clear()
      throw error
    }
  }
}
