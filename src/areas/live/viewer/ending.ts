import { modal } from '@/kit/dialogs'
import { closePage, stack } from '@/kit/pages'

/** Leaves to below the lowest room on the stack. */
export const finishPop = () => closePage(stack.find(page => page.route === 'pages/Live/play'))

const beingTold = new Set<string>()

/**
 * Tells the viewer why they must leave a live. True once they have read it. False if they are being told already, by
 * this page or by another that shows the same live.
 */
export async function announceEnd(liveId: string, content: string) {
  if (beingTold.has(liveId)) return false
  beingTold.add(liveId)
  await modal({ title: '提示', content, cancel: false }).finally(() => beingTold.delete(liveId))
  return true
}
