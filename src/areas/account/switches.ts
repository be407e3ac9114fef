import { computed, ref, watch } from 'vue'
import { request } from '@/config/request'
import { storage } from '@/kit/storage'
import { changeMe, me, refreshMe } from './me/me'

declare module '@/config/request' {
  interface Api {
    'user/settingUpdate': { send: { push: 0 | 1 } }
  }
}
declare module '@/kit/storage' {
  interface Stored {
    /** "no": what he sees isn't chosen for him. */
    isDiy: 'yes' | 'no'
  }
}

/** Whether the host sends pushes. It answers at once; the host hears one wish at a time, and what it doesn't take goes back. */
export function usePushSwitch() {
  const confirmed = ref<0 | 1>(1)
  watch(
    () => me.record?.setting.push,
    push => (confirmed.value = push ?? confirmed.value),
    { immediate: true },
  )
  void refreshMe()

  /** Undefined: there is no wish that the host hasn't answered. */
  const wish = ref<0 | 1>()
  const push = computed(() => wish.value ?? confirmed.value)
  async function flip() {
    const sending = wish.value !== undefined
    wish.value = push.value ? 0 : 1
    if (sending) return
    try {
      while (wish.value !== confirmed.value) {
        const sent = wish.value
        const { code } = await request('user/settingUpdate', { push: sent }, { isReturn: 1 })
        if (code !== 200) return
        confirmed.value = sent
        changeMe({ setting: { push: sent } })
      }
    } finally {
      wish.value = undefined
    }
  }
  return { on: computed(() => push.value === 1), flip }
}

/** Kept on this phone, and on until it is turned off. */
export function useOwnSwitch(key: 'isVoice' | 'isDiy') {
  const on = ref(storage.get(key) !== 'no')
  function flip() {
    on.value = !on.value
    storage.set(key, on.value ? 'yes' : 'no')
  }
  return { on, flip }
}
