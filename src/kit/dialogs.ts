import { reactive, shallowReactive, type Component, type MaybeRef } from 'vue'
import { addLayer } from './layers'
import { isQuiet } from './quiet'
import { Unanswered } from './unanswered'

interface Overlay {
  /** The id of its page, by default the one that it opens over: it is hidden under another one, and goes with its own. */
  page?: number
  /** Closes it without any answer, so that neither the caller's "yes" nor its "no" branch runs. */
  dismiss: () => void
}

export interface Dialog extends Overlay {
  kind: 'modal' | 'prompt' | 'sheet'
  title?: string
  content?: string
  /** The row that the question is about, by a name that the user sees in the list. */
  subject?: string
  /** False: no cancel button. */
  cancel: string | false
  ok: string
  /** A question on a wide card with round buttons, drawn like `<ConfigToast>`. "left" aligns its text. */
  card?: true | 'left'
  hint?: string
  /** The keyboard type of a prompt. */
  inputmode?: 'numeric'
  maxlength?: number
  /** A tap beside it cancels it, as it does a sheet. */
  closesOutside?: boolean
  value: string
  items: string[]
  /** For what concerns the whole app. Other dialogs go with the page that they open over. */
  outlivesPage?: boolean
  /** Undefined: closed without a choice. */
  settle: (choice?: string | number) => void
  /** For the back key. */
  close: () => void
}

/** A component over the page, such as the scanner. */
export interface View extends Overlay {
  component: Component
  props: Record<string, unknown>
  /** The status bar's text is light over it. */
  isDark?: boolean
}
interface Loading extends Overlay {
  text: string
  mask: boolean
}

/** What `DialogHost` shows. */
export const shown = {
  dialogs: shallowReactive<Dialog[]>([]),
  views: shallowReactive<View[]>([]),
  toast: reactive({ text: '', icon: '' as '' | 'success' | 'fail', mask: false }),
  loadings: shallowReactive<Loading[]>([]),
}

/** While the app handles a late reply, the id of the page that had asked: what opens now belongs there. See `asker.ts`. */
export const asker: { page?: number } = {}

let toastEnds: ReturnType<typeof setTimeout> | undefined
/** An empty text, such as that of a refusal without `msg`, shows a generic error. */
export function toast(
  text: string | undefined,
  { ms = 2000, icon = '' as '' | 'success' | 'fail', mask = false } = {},
) {
  Object.assign(shown.toast, { text: text || '未知错误', icon, mask })
  clearTimeout(toastEnds)
  toastEnds = setTimeout(() => Object.assign(shown.toast, { text: '', mask: false }), ms)
}

/** A ref as the content may change while the dialog is open. */
type Asked<Field extends keyof Dialog> = Partial<Pick<Dialog, Exclude<Field, 'content'>>> & {
  content?: MaybeRef<string>
}

function ask(dialog: Asked<keyof Dialog> & Pick<Dialog, 'kind'>): Promise<string | number | undefined> {
  return new Promise((done, fail) => {
    function remove() {
      if (shown.dialogs.includes(full)) shown.dialogs.splice(shown.dialogs.indexOf(full), 1)
      removeLayer()
    }
    const full = reactive<Dialog>({
      cancel: '取消',
      ok: '确定',
      value: '',
      items: [],
      page: dialog.outlivesPage ? undefined : asker.page,
      ...dialog,
      content: dialog.content as string | undefined, // `reactive` unwraps a ref
      settle(choice) {
        remove()
        done(choice)
      },
      close: () => full.settle(),
      dismiss() {
        remove()
        fail(new Unanswered('pageClosed'))
      },
    })
    const removeLayer = addLayer(full)
    shown.dialogs.push(full)
  })
}

/** True for "ok"; the back key answers "no". Like every dialog it rejects with `Unanswered` if its page closes. */
export const modal = async (
  text: string | Asked<'title' | 'content' | 'subject' | 'cancel' | 'ok' | 'card' | 'outlivesPage' | 'page'>,
) => (await ask({ kind: 'modal', ...(typeof text === 'string' ? { content: text } : text) })) !== undefined

/** The index of the chosen item. */
export const actionSheet = (items: string[], title?: string) =>
  ask({ kind: 'sheet', items, title }) as Promise<number | undefined>

/** The text that was typed, or undefined. */
export const prompt = ({
  message,
  ...rest
}: { message?: string } & Partial<
  Pick<Dialog, 'title' | 'value' | 'hint' | 'inputmode' | 'maxlength' | 'closesOutside'>
>) => ask({ kind: 'prompt', content: message, ...rest }) as Promise<string | undefined>

/** Shows a loading indicator until the returned function is called: `await work().finally(loading())`. */
export function loading(text = '加载中', mask = true) {
  if (isQuiet()) return () => {}
  const one = reactive<Loading>({
    text,
    mask,
    page: asker.page,
    dismiss() {
      if (shown.loadings.includes(one)) shown.loadings.splice(shown.loadings.indexOf(one), 1)
    },
  })
  shown.loadings.push(one)
  return one.dismiss
}
/** Removes all loading indicators, for a page such as the login that opens over a waiting one. */
export const endLoading = () => void (shown.loadings.length = 0)
