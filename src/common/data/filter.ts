import { ref, shallowReactive, shallowRef } from 'vue'
import { toast } from '@/kit/dialogs'

export interface FilterOptions<Values> {
  /** What is wrong with the draft. It is toasted, and nothing is applied. */
  check?: (draft: Values) => string | false | undefined
  /** Confirming leaves the sheet open: the page closes it. */
  staysOpen?: boolean
}

/**
 * A filter that is edited in a sheet and confirmed with a button. Requests send `applied`; the sheet edits `draft`,
 * which starts as a copy at every opening. Replace a draft's value, never change it in place: the copy is shallow.
 * Each confirmation makes a new `applied`, so a list with the option `of: () => filter.applied` begins anew.
 */
export function useFilter<Values extends object>(
  initial: Values,
  { check, staysOpen }: FilterOptions<NoInfer<Values>> = {},
) {
  const applied = shallowRef<Readonly<Values>>(initial)
  const draft = shallowReactive({ ...initial }) as Values
  const isShown = ref(false)

  function show(open: boolean) {
    if (open && !isShown.value) Object.assign(draft, applied.value)
    isShown.value = open
  }

  /** For a choice that applies at once, and for defaults. */
  function apply(changes: Partial<Values>) {
    applied.value = { ...applied.value, ...changes }
    Object.assign(draft, changes)
  }
  function confirm() {
    if (!isShown.value) return // a second tap, while the sheet slides away
    const problem = check?.(draft)
    if (problem) return toast(problem)
    if (!staysOpen) isShown.value = false
    apply({ ...draft })
  }

  return {
    get applied(): Readonly<Values> {
      return applied.value
    },
    draft,
    /** Bind it to the sheet: `v-model:show="filter.isOpen"`. */
    get isOpen() {
      return isShown.value
    },
    set isOpen(open: boolean) {
      show(open)
    },
    open: () => show(true),
    toggle: () => show(!isShown.value),
    confirm,
    apply,
  }
}
