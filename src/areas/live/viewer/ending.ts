import { closePage, stack } from '@/kit/pages'

/** Leaves to below the lowest room on the stack. */
export const finishPop = () => closePage(stack.find(page => page.route === 'pages/Live/play'))
