import { useEventListener } from '@vueuse/core'
import { ref } from 'vue'
import { modal } from '@/kit/dialogs'
import { hasNetwork } from '@/kit/native'
import { networkErrorText } from '@/kit/unanswered'

/** Whether the network can carry a live. The anchor is told when it goes. */
export function useNetworkWarning() {
  const isConnected = ref(hasNetwork())
  let isWarning = false

  async function onChange() {
    if (hasNetwork()) isConnected.value = true
    else if (isConnected.value && !isWarning) {
      isConnected.value = false
      isWarning = true
      await modal({ title: '提示', content: networkErrorText, ok: '知道了', cancel: false })
      isWarning = false
      isConnected.value = true
    }
  }
  useEventListener(['online', 'offline'], onChange)
  useEventListener((navigator as { connection?: EventTarget }).connection, 'change', onChange)
  return isConnected
}
