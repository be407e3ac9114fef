import { ref, watch } from 'vue'
import { onShow, usePage } from '@/kit/pages'
import { storage } from '@/kit/storage'

const changeCount = ref(0)

/** The shop's addresses have changed, or may have. */
export function markChanged() {
  storage.set('address', { isars: true })
  changeCount.value++
}

/** Runs when the page shows after a change, or at once if the user came back before the host had answered. */
export function onAddressesChanged(reload: () => unknown) {
  const page = usePage()
  function check() {
    if (storage.get('address')) reload()
    storage.remove('address')
  }
  storage.remove('address')
  onShow(check)
  watch(changeCount, () => page.shown && check())
}
