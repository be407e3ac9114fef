import { reactive, shallowReactive } from 'vue'
import { addLayer } from './layers'

export interface Dialog {
  kind: 'modal' | 'prompt' | 'sheet'
  title?: string
  content?: string
  /** False: there is nothing to cancel. */
  cancel: string | false
  ok: string
  hint?: string
  /** Which keyboard a prompt brings up. */
  inputmode?: 'numeric'
  value: string
  items: string[]
  /** Undefined: closed without a choice. */
  settle: (choice?: string | number) => void
}

/** What `DialogHost` shows. */
export const shown = {
  dialogs: shallowReactive<Dialog[]>([]),
  toast: reactive({ text: '', icon: '' as '' | 'success' | 'fail', mask: false }),
  loadings: shallowReactive<{ text: string; mask: boolean }[]>([]),
}

let toastEnds: ReturnType<typeof setTimeout> | undefined
/** A refusal that came without a word is told too. */
export function toast(
  text: string | undefined,
  { ms = 2000, icon = '' as '' | 'success' | 'fail', mask = false } = {},
) {
  Object.assign(shown.toast, { text: text || '未知错误', icon, mask })
  clearTimeout(toastEnds)
  toastEnds = setTimeout(() => Object.assign(shown.toast, { text: '', mask: false }), ms)
}

function ask(dialog: Partial<Dialog> & Pick<Dialog, 'kind'>): Promise<string | number | undefined> {
  return new Promise(done => {
    const removeLayer = addLayer(() => full.settle())
    const full = reactive<Dialog>({
      cancel: '取消',
      ok: '确定',
      value: '',
      items: [],
      ...dialog,
      settle(choice) {
        if (!shown.dialogs.includes(full)) return
        shown.dialogs.splice(shown.dialogs.indexOf(full), 1)
        removeLayer()
        done(choice)
      },
    })
    shown.dialogs.push(full)
  })
}

/** True for "ok"; the back key answers "no". */
export const modal = async (text: string | Partial<Pick<Dialog, 'title' | 'content' | 'cancel' | 'ok'>>) =>
  (await ask({ kind: 'modal', ...(typeof text === 'string' ? { content: text } : text) })) !== undefined

/** The index of the chosen item. */
export const actionSheet = (items: string[], title?: string) =>
  ask({ kind: 'sheet', items, title }) as Promise<number | undefined>

/** The text that was typed, or undefined. */
export const prompt = ({
  message,
  ...rest
}: { message?: string } & Partial<Pick<Dialog, 'title' | 'value' | 'hint' | 'inputmode'>>) =>
  ask({ kind: 'prompt', content: message, ...rest }) as Promise<string | undefined>

/** Shows that something runs, until the returned function is called: put that into `finally`. */
export function loading(text = '加载中', mask = true) {
  const one = { text, mask }
  shown.loadings.push(one)
  return () => void (shown.loadings.includes(one) && shown.loadings.splice(shown.loadings.indexOf(one), 1))
}
/** For what comes over the page that waits, as the login does. */
export const endLoading = () => void (shown.loadings.length = 0)
