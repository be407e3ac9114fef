import { watch, type Ref } from 'vue'
import { addLayer } from '@/kit/layers'
import { onHide } from '@/kit/pages'

/** For a panel that is no popup: a back press closes it instead of the page, and so does leaving the page. */
export function useLayer(isOpen: Ref<boolean>) {
  const close = () => void (isOpen.value = false)
  watch(isOpen, (open, _, onCleanup) => open && onCleanup(addLayer(close)), { immediate: true })
  onHide(close)
  return close
}
