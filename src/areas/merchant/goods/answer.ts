import { useSubmit } from '@/common/data/submit'
import { publish, type Events } from '@/kit/events'
import { usePage } from '@/kit/pages'

/**
 * Ends a sub-page of an editor: runs `deliver` and goes back `pages` pages. A second tap does neither again. `input` is
 * that of `useSubmit`.
 */
export function useHandBack(input?: () => unknown) {
  const page = usePage()
  const handBack = async (deliver: () => void, pages?: number) => {
    deliver()
    await page.close(pages)
  }
  return useSubmit(handBack, { input }).submit
}

/** The same for a sub-page whose result is one event. */
export function useAnswer(input?: () => unknown) {
  const handBack = useHandBack(input)
  return <E extends keyof Events>(...result: Parameters<typeof publish<E>>) => handBack(() => publish<E>(...result))
}
