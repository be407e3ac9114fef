import type { Id } from '@/config/request'
import { closePage, stack } from '@/kit/pages'

/** Leaves to below the lowest page of this room. A different room further down may still be on the air. */
export const finishPop = (liveId: Id) =>
  closePage(stack.find(({ route, query }) => route === 'pages/Live/play' && query.liveId === String(liveId)))
