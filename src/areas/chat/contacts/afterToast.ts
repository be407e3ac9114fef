import { promiseTimeout } from '@vueuse/core'
import { toast } from '@/kit/dialogs'

/** Shows a success and leaves time to read it. Await it inside a submit, so that the button stays busy until the page goes. */
export async function afterToast(text: string) {
  toast(text)
  await promiseTimeout(500)
}
