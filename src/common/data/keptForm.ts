import { onScopeDispose, watch } from 'vue'
import { session } from '@/config/session'
import { address, ownPage, usePage, type Page } from '@/kit/pages'
import { isNumber, isText, listOf, optional, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import { meansSame, trackEdits } from './edits'
import { forgetEarlierInput, noteEarlierInput } from './unsaved'

interface KeptForm {
  /** The address of its page. */
  page: string
  /** The page's place in the stack. */
  at: number
  /** Missing for a guest. */
  user?: string
  /** What stood there before the user's input. */
  start: object
  entered: object
}

declare module '@/kit/storage' {
  interface Stored {
    /** The forms of the open pages. */
    keptForms: KeptForm[]
  }
}

const copyOf = (form: object) => JSON.parse(JSON.stringify(form)) as object

const shape = listOf(
  recordWith({ page: isText, at: isNumber, user: optional(isText), start: recordWith(), entered: recordWith() }),
)
const readForms = () => storage.get('keptForms', shape) ?? []

/** Once it has been sent, or its page has closed, a form isn't offered again. */
export function forgetKeptForm(own: Page) {
  forgetEarlierInput(own)
  const page = address(own.route, own.query)
  // A page that has taken this one's place may have a form there already.
  const others = readForms().filter(kept => kept.page !== page || kept.at !== own.at)
  if (others.length) storage.set('keptForms', others)
  else storage.remove('keptForms')
}

/**
 * For a form that takes a photo or doesn't start empty, such as one with the default address. Phones end the app behind
 * the camera or another app, and the page comes back by its address: what was entered must not be lost, nor have given way
 * to the defaults unseen.
 * Leave out pictures, ID numbers, codes, and an amount that may have been sent already. What a sub-page hands back must
 * be able to wait for the form, as in `address/pick.ts`.
 * It lasts until the page closes, or until `sendOnce` or `forgetKeptForm` after a send. Returns a function to call once the
 * host has filled the form: it puts the user's changes back into that.
 */
export function useKeptForm(form: object) {
  const own = ownPage()!
  const current = usePage()
  const page = address(own.route, own.query)
  const isOwn = ({ user }: KeptForm) => user === undefined || user === session.ownerId
  // With a page below, the user has just opened this one. The last form is its own: earlier ones were left behind.
  const last = current.below ? undefined : readForms().findLast(kept => kept.page === page && isOwn(kept))

  /** The pages above this one have closed, with their forms. */
  const formsBelow = () => readForms().filter(({ at }) => at < own.at)
  const keep = (start: object, entered: object) =>
    storage.set('keptForms', [...formsBelow(), { page, at: own.at, user: session.ownerId, start, entered }])

  let start: object
  let restored: object | undefined
  function restore() {
    const filled = copyOf(form)
    // What the host hasn't filled still holds the user's earlier input.
    start = restored ? trackEdits(restored)(filled, start) : filled
    if (!last) return
    restored = trackEdits(last.start)(last.entered, start)
    if (meansSame(restored, start)) return
    Object.assign(form, copyOf(restored))
    noteEarlierInput(own)
  }
  restore()
  if (last) keep(last.start, last.entered)
  /** Needs no keeping. Until the host has filled the form, it may have no room for what was kept before. */
  let known = last && JSON.stringify(form)
  watch(
    () => current.shown && JSON.stringify(form),
    text => {
      if (!text || text === known) return // the page has only returned, perhaps after it was sent
      known = text
      keep(start, JSON.parse(text) as object)
    },
    { immediate: true },
  )
  onScopeDispose(() => forgetKeptForm(own))
  return restore
}
