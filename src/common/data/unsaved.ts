import { useEventListener } from '@vueuse/core'
import { nextTick, onScopeDispose } from 'vue'
import { modal } from '@/kit/dialogs'
import { onBack, ownPage, stack, usePage, type Page } from '@/kit/pages'

interface Options {
  /** It is being sent or uploaded. */
  isSending?: () => boolean
  /** All that `input` returns was entered by the user, such as a drawing, whose strokes are no clicks. */
  always?: boolean
}

/** The forms of the open pages. */
const forms = new Set<{
  page?: Page
  /** If leaving would cost the user something now. */
  question: () => { content: string; cancel: string } | undefined
  expectFill: () => void
}>()

const pagesWithEarlierInput = new WeakSet<Page>()
/** The page opens with what the user had entered before: in an earlier step, or until the phone ended the app. */
export const noteEarlierInput = (page: Page) => void pagesWithEarlierInput.add(page)
export const forgetEarlierInput = (page: Page) => void pagesWithEarlierInput.delete(page)

/**
 * Asks before a back press drops what the user has entered. `input` returns all of it, or nothing while there is
 * nothing to lose. `useSubmit` calls this for a form that names its `input`.
 */
export function useUnsaved(input: () => unknown, { isSending = () => false, always = false }: Options = {}) {
  const page = usePage()
  const ownerPage = ownPage()!
  const read = () => JSON.stringify(input())
  /** What stood there before the user's first touch, such as a loaded record. */
  let untouched: string | undefined
  const noteFirstTouch = () => void (page.shown && input() && (untouched ??= read()))
  useEventListener(document, ['click', 'beforeinput'], noteFirstTouch, { capture: true })
  const isChanged = () =>
    always || pagesWithEarlierInput.has(ownerPage) || (untouched !== undefined && read() !== untouched)

  function question() {
    if (!input() || !(isSending() || isChanged())) return undefined
    return isSending()
      ? { content: '正在提交，离开可能会中断，要离开吗？', cancel: '继续等待' }
      : { content: '填写的内容不会保留，要离开吗？', cancel: '继续填写' }
  }
  /** The first touch may have come before the record, such as the second tap on the row that has opened the page. */
  const expectFill = () => void (read() === untouched && nextTick(() => (untouched = read())))
  const form = { page: ownerPage, question, expectFill }
  forms.add(form)
  onScopeDispose(() => forms.delete(form))

  onBack(() => {
    const asked = question()
    if (asked) void modal({ ...asked, ok: '离开' }).then(leaves => (leaves ? page.close() : undefined))
    return !!asked
  })
}

/** Call it as soon as the page has a record: what its watchers fill in isn't the user's. */
export function expectFill(page: Page | undefined) {
  for (const form of forms) if (form.page === page) form.expectFill()
}

/** Asks the same before a tap closes all the pages over this one. False: the user stays. */
export async function mayCloseAbove(page: Page) {
  const above = stack.slice(stack.indexOf(page) + 1)
  const asked = [...forms].flatMap(form => (above.includes(form.page!) && form.question()) || [])[0]
  return !asked || modal({ ...asked, ok: '离开' })
}
