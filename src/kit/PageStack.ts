import {
  defineComponent,
  getCurrentInstance,
  h,
  resolveTransitionHooks,
  setTransitionHooks,
  useTransitionState,
} from 'vue'
import PageFrame from './PageFrame.vue'
import { mountedPages, topPage, type Page } from './pages'
import { slideIn, slideOut } from './slide'

/**
 * The mounted pages, sliding in and out. Not a `<TransitionGroup>`: at each navigation that measures and renders every
 * page again, which gets slow with a deep stack, such as that of a hundred check-ins.
 */
export const PageStack = defineComponent(() => {
  const stack = getCurrentInstance()!
  const state = useTransitionState()

  // Vue always updates a component that carries a transition, but skips this wrapper while its props stay the same.
  function SlidingPage({ page, top }: { page: Page; top: boolean }) {
    const frame = h(PageFrame, { key: page.id, page, top })
    setTransitionHooks(frame, resolveTransitionHooks(frame, { onEnter: slideIn, onLeave: slideOut }, state, stack))
    return frame
  }
  SlidingPage.props = ['page', 'top']

  return () => mountedPages.value.map(page => h(SlidingPage, { key: page.id, page, top: page === topPage.value }))
})
