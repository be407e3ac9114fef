import { useSubmit } from '@/common/data/submit'
import { publish, type Events } from '@/kit/events'
import { usePage } from '@/kit/pages'

/** What a sub-page that came back alone has handed back, until its editor is there. */
let late: (() => void) | undefined

/**
 * For an editor, once it is filled: runs what a sub-page has handed back before the editor was there. Phones end the app
 * behind the camera; the sub-page then comes back alone, and the editor opens again only when it closes.
 */
export function useLateAnswer() {
  const page = usePage()
  return () => {
    const deliver = page.below ? undefined : late
    late = undefined
    deliver?.()
  }
}

/**
 * Ends a sub-page of an editor: runs `deliver` and goes back `pages` pages. A second tap does neither again. `input` is
 * that of `useSubmit`.
 */
export function useHandBack(input?: () => unknown) {
  const page = usePage()
  late = undefined // it was meant for this page, which opens anew, and not for the editor
  const handBack = async (deliver: () => void, pages?: number) => {
    deliver()
    late = page.below ? undefined : deliver
    await page.close(pages)
  }
  return useSubmit(handBack, { input }).submit
}

/** The same for a sub-page whose result is one event. */
export function useAnswer(input?: () => unknown) {
  const handBack = useHandBack(input)
  return <E extends keyof Events>(...result: Parameters<typeof publish<E>>) => handBack(() => publish<E>(...result))
}
