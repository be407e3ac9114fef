import { onScopeDispose, watch } from 'vue'
import { address, ownPage, usePage } from '@/kit/pages'
import { isText, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface Stored {
    /** The form that the user is filling in, by the address of its page. */
    keptForm: { page: string; entered: object }
  }
}

/**
 * For a form that doesn't start empty, such as one with the default address. Phones end the app behind the camera or
 * another app, and the page comes back by its address: what was entered must not have given way to the defaults unseen.
 * It lasts until the page closes. Returns a function that puts it back again once the form has been filled by the host.
 */
export function useKeptForm(form: object) {
  const { route, query } = ownPage()!
  const page = address(route, query)
  const read = () => storage.get('keptForm', recordWith({ page: isText, entered: recordWith() }))
  const last = read()
  // With a page below, the user has just opened this one.
  const entered = last?.page === page && !usePage().below ? last.entered : undefined
  const restore = () => void Object.assign(form, entered)
  restore()
  watch(
    () => JSON.stringify(form),
    text => storage.set('keptForm', { page, entered: JSON.parse(text) as object }),
    { immediate: true },
  )
  onScopeDispose(() => read()?.page === page && storage.remove('keptForm'))
  return restore
}
