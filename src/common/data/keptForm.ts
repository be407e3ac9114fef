import { onScopeDispose, watch } from 'vue'
import { address, ownPage, usePage } from '@/kit/pages'
import { isText, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import { meansSame, trackEdits } from './edits'
import { noteEarlierInput } from './unsaved'

declare module '@/kit/storage' {
  interface Stored {
    /** The form that the user is filling in, by the address of its page. `start` is what stood there before. */
    keptForm: { page: string; start: object; entered: object }
  }
}

const copyOf = (form: object) => JSON.parse(JSON.stringify(form)) as object

/**
 * For a form that takes a photo or doesn't start empty, such as one with the default address. Phones end the app behind
 * the camera or another app, and the page comes back by its address: what was entered must not be lost, nor have given way
 * to the defaults unseen.
 * It lasts until the page closes. Returns a function to call once the host has filled the form: it puts the user's changes
 * back into that.
 */
export function useKeptForm(form: object) {
  const own = ownPage()!
  const current = usePage()
  const page = address(own.route, own.query)
  const read = () => storage.get('keptForm', recordWith({ page: isText, start: recordWith(), entered: recordWith() }))
  const stored = read()
  // With a page below, the user has just opened this one.
  const last = stored?.page === page && !current.below ? stored : undefined

  let start: object
  function restore() {
    start = copyOf(form)
    const merged = last ? trackEdits(last.start)(last.entered, start) : start
    if (meansSame(merged, start)) return
    Object.assign(form, merged)
    noteEarlierInput(own)
  }
  restore()
  watch(
    // A form that was open over this one has taken its place in the storage.
    () => current.shown && JSON.stringify(form),
    text => text && storage.set('keptForm', { page, start, entered: JSON.parse(text) as object }),
    { immediate: true },
  )
  onScopeDispose(() => read()?.page === page && storage.remove('keptForm'))
  return restore
}
