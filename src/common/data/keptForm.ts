import { onScopeDispose, watch } from 'vue'
import { address, ownPage, usePage } from '@/kit/pages'
import { isText, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import { noteEarlierInput } from './unsaved'

declare module '@/kit/storage' {
  interface Stored {
    /** The form that the user is filling in, by the address of its page. */
    keptForm: { page: string; entered: object }
  }
}

/**
 * For a form that takes a photo or doesn't start empty, such as one with the default address. Phones end the app behind
 * the camera or another app, and the page comes back by its address: what was entered must not be lost, nor have given way
 * to the defaults unseen.
 * It lasts until the page closes. Returns a function that puts it back again once the form has been filled by the host.
 */
export function useKeptForm(form: object) {
  const own = ownPage()!
  const current = usePage()
  const { route, query } = own
  const page = address(route, query)
  const read = () => storage.get('keptForm', recordWith({ page: isText, entered: recordWith() }))
  const last = read()
  // With a page below, the user has just opened this one.
  const entered = last?.page === page && !current.below ? last.entered : undefined
  function restore() {
    const before = JSON.stringify(form)
    Object.assign(form, entered)
    if (JSON.stringify(form) !== before) noteEarlierInput(own)
  }
  restore()
  watch(
    // A form that was open over this one has taken its place in the storage.
    () => current.shown && JSON.stringify(form),
    text => text && storage.set('keptForm', { page, entered: JSON.parse(text) as object }),
    { immediate: true },
  )
  onScopeDispose(() => read()?.page === page && storage.remove('keptForm'))
  return restore
}
