import { copyText } from '@/kit/device'
import { toast } from '@/kit/dialogs'

/** Copies a text and toasts the result. */
export async function copy(text: string) {
  try {
    await copyText(text)
    toast('已复制到粘贴板')
  } catch {
    toast('复制失败') // a browser may refuse, above all during a long press
  }
}
