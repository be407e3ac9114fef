import { computed, ref, watch } from 'vue'
import { request } from '@/config/request'
import { storage } from '@/kit/storage'
import { changeMe, me, refreshMe } from './me/me'

declare module '@/kit/storage' {
  interface Stored {
    /** "no" turns personalised recommendations off. */
    isDiy: 'yes' | 'no'
  }
}

/** The push switch. It flips at once, sends one change at a time, and flips back if the host refuses. */
export function usePushSwitch() {
  const confirmed = ref<0 | 1>(1)
  watch(
    () => me.record?.setting.push,
    push => (confirmed.value = push ?? confirmed.value),
    { immediate: true },
  )
  void refreshMe()

  /** The value that the host hasn't confirmed yet, if any. */
  const pending = ref<0 | 1>()
  const push = computed(() => pending.value ?? confirmed.value)
  async function flip() {
    const sending = pending.value !== undefined
    pending.value = push.value ? 0 : 1
    if (sending) return
    try {
      while (pending.value !== confirmed.value) {
        const sent = pending.value
        const { code } = await request('user/settingUpdate', { push: sent }, { isReturn: 1 })
        if (code !== 200) return
        confirmed.value = sent
        changeMe({ setting: { push: sent } })
      }
    } finally {
      // Refused, or done without an answer: only the host knows.
      if (pending.value !== confirmed.value) void refreshMe()
      pending.value = undefined
    }
  }
  return { on: computed(() => push.value === 1), flip }
}

/** A switch stored only on this phone. On by default. */
export function useLocalSwitch(key: 'isVoice' | 'isDiy') {
  const on = ref(storage.get(key) !== 'no')
  function flip() {
    on.value = !on.value
    storage.set(key, on.value ? 'yes' : 'no')
  }
  return { on, flip }
}
