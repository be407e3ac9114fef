import { ref, watch } from 'vue'
import { useOpening } from '@/common/data/submit'
import { drawCode } from '@/common/share/canvas'
import { loading, toast } from '@/kit/dialogs'

/** A popup with a QR code that the staff scan. `onClosed` runs whenever it closes, scanned or not. */
export function useCodePopup(onClosed: () => unknown, { waiting = '加载中', failure = '图片生成失败' } = {}) {
  const isOpen = ref(false)
  watch(isOpen, isShown => isShown || onClosed())
  /** The code's picture. */
  const url = ref('')
  watch(url, (drawn, _, onCleanup) => onCleanup(() => URL.revokeObjectURL(drawn)))

  const { submit: open } = useOpening(async (text: string) => {
    const drawn = await drawCode(text)
      .catch(() => '')
      .finally(loading(waiting))
    if (!drawn) return toast(failure)
    url.value = drawn
    isOpen.value = true
  })
  return { isOpen, url, open }
}
