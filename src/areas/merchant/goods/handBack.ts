import { useSubmit } from '@/common/data/submit'
import { usePage } from '@/kit/pages'

/** Ends a sub-page of an editor: runs `deliver` and goes back `pages` pages. A double tap does so once. */
export function useHandBack() {
  const page = usePage()
  return useSubmit(async (deliver: () => void, pages?: number) => {
    deliver()
    await page.close(pages)
  }).submit
}
