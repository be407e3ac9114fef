/** What `<PagedList>` says below the commission lists. */
export const listTexts = { tip: '没有更多了~', end: '没有更多了~', loading: '加载中...', idle: '加载更多' }
