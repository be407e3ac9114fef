import { useTimeoutFn } from '@vueuse/core'
import { reactive, ref, shallowReactive, watch, watchEffect } from 'vue'
import { useRecord } from '@/common/data/record'
import { getMailData, getUnreadCount, setFindCount } from '@/common/im/counts'
import { request } from '@/config/request'
import { onShow, switchTab, tabBar, usePage } from '@/kit/pages'

const titles = { chat: '澄岫聊天', mail: '通讯录', find: '朋友圈' }
export type SubTab = keyof typeof titles
export type BarKey = SubTab | 'mall'

const barDelay = 100

/** The state of the chat tab's three sub-tabs and its bar. `reload` renews a sub-tab that is shown again. */
export function useTabHost(reload: (subTab: SubTab) => unknown) {
  const page = usePage()
  const pageCur = ref<SubTab>('chat')
  /** A sub-tab is created when it is first chosen, and then stays. */
  const created = shallowReactive(new Set<SubTab>(['chat']))

  // Every `switchTab` brings the app's bar back, even one to this tab while it is showing.
  watchEffect(() => page.shown && !tabBar.hidden && tabBar.hide())
  const tabbarShow = ref(false)
  const barAppearance = useTimeoutFn(() => (tabbarShow.value = true), barDelay, { immediate: false })
  const leaveForMall = useTimeoutFn(() => switchTab('pages/tabBar/index'), barDelay, { immediate: false })

  const momentsHome = useRecord(() => request('chat_moments/home'), { once: true, silent: true, immediate: false })
  watch(
    () => momentsHome.data,
    home => setFindCount(home?.message_count),
  )

  function recount() {
    void getUnreadCount()
    void getMailData()
  }
  function refresh() {
    // The feed reads the same record for its header, and reports the count itself.
    if (pageCur.value !== 'find') void momentsHome.load()
    reload(pageCur.value)
  }

  onShow(() => {
    barAppearance.start()
    recount()
    refresh()
  })

  function tabbarClick(key: BarKey) {
    recount()
    if (key === 'mall') {
      tabbarShow.value = false
      return leaveForMall.start()
    }
    page.setTitle(titles[key])
    pageCur.value = key
    created.add(key)
    refresh()
  }

  return reactive({ pageCur, created, tabbarShow, tabbarClick })
}
