import { useEventListener } from '@vueuse/core'
import { modal } from '@/kit/dialogs'
import { onBack, usePage } from '@/kit/pages'

interface Options {
  /** It is being sent or uploaded. */
  isSending?: () => boolean
  /** Also asks if nothing was entered on this page: what earlier steps have collected would be lost. */
  always?: boolean
}

/**
 * Asks before a back press drops what the user has entered. `input` returns all of it, or nothing while there is
 * nothing to lose. `useSubmit` calls this for a form that names its `input`.
 */
export function useUnsaved(input: () => unknown, { isSending = () => false, always = false }: Options = {}) {
  const page = usePage()
  const read = () => JSON.stringify(input())
  /** What stood there before the user's first touch, such as a loaded record. */
  let untouched: string | undefined
  const noteFirstTouch = () => void (page.shown && input() && (untouched ??= read()))
  useEventListener(document, ['click', 'beforeinput'], noteFirstTouch, { capture: true })
  const isChanged = () => always || (untouched !== undefined && read() !== untouched)

  onBack(() => {
    if (!input() || !(isSending() || isChanged())) return false
    const question = isSending()
      ? { content: '正在提交，离开可能会中断，要离开吗？', cancel: '继续等待' }
      : { content: '填写的内容不会保留，要离开吗？', cancel: '继续填写' }
    void modal({ ...question, ok: '离开' }).then(leaves => (leaves ? page.close() : undefined))
    return true
  })
}
