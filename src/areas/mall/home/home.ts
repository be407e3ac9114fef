import { computed, reactive, ref, watch } from 'vue'
import { me, refreshMe } from '@/areas/account/me/me'
import { isSame } from '@/common/data/current'
import { useRecord } from '@/common/data/record'
import { joinRetries } from '@/common/data/retries'
import { request, Unanswered } from '@/config/request'
import { session } from '@/config/session'
import { hasNetwork } from '@/kit/native'
import { isText, listOf, optional, recordWith } from '@/kit/shape'
import { slideEnd } from '@/kit/slide'
import { storage } from '@/kit/storage'
import type { HomeRecord } from './api'
import { visibleEntries } from './menu'

declare module '@/kit/storage' {
  interface Stored {
    /** The home tab's cached content. */
    home: CachedHome
  }
}
/** A field is undefined while loading. */
interface CachedHome extends Partial<HomeRecord> {
  headlines?: string[]
}
const cachedShape = recordWith({
  ad: optional(listOf(recordWith({ imageurl: isText }))),
  centermun: optional(listOf(recordWith({ path: isText, image: isText, name: isText }))),
  headlines: optional(listOf(isText)),
})

/** The home tab's content. It starts from the cache, so that the tab renders at once. */
export function useHome() {
  const home = reactive<CachedHome & { loggedIn: boolean; lost: boolean }>({
    ...storage.get('home', cachedShape),
    loggedIn: !!session.user,
    /** There is no network, or the request got no reply. */
    lost: false,
  })
  /** The request for the user's hidden menu entries has ended, successfully or not. */
  const hasUserLoaded = ref(false)
  const menu = computed(() => {
    if (!home.loggedIn || !home.centermun?.length) return home.centermun
    if (me.record) return visibleEntries(home.centermun, me.record.permission.disable_rules)
    return hasUserLoaded.value ? [] : undefined
  })

  let loading: Promise<boolean> | undefined
  /** Resolves to whether the user is logged in. Concurrent calls share one request. */
  const load = () => (loading ??= fetchHome().finally(() => (loading = undefined)))

  const retryOthers = joinRetries(() => home.lost && load())
  async function fetchHome(): Promise<boolean> {
    const isRetry = home.lost
    home.lost = !hasNetwork()
    if (home.lost) return false
    if (isRetry) retryOthers()
    const { user } = session
    try {
      const { code, data, is_login } = await request('Index/index', {}, { method: 'GET', isReturn: 1 })
      await slideEnd()
      if (session.user?.id !== user?.id) return fetchHome() // a guest's answer, who has logged in meanwhile
      if (code !== 200 || !data?.data) return false
      const { ad, centermun } = data.data
      home.loggedIn = is_login === 1
      if (!isSame([home.ad, home.centermun], [ad, centermun])) Object.assign(home, { ad, centermun })
      storage.set('home', { ad, centermun, headlines: home.headlines })
      if (home.loggedIn) void refreshMe().finally(() => (hasUserLoaded.value = true))
      return home.loggedIn
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
      home.lost = !home.ad
      return false
    } finally {
      // End the skeletons of whatever hasn't arrived.
      if (!home.lost) {
        home.ad ??= []
        home.centermun ??= []
      }
    }
  }

  // Replies are drawn in the order of their requests, and this one fills most of the screen.
  const firstLoad = load()
  const notices = useRecord(() => request('system_notice/index'), { once: true, silent: true, duringSlide: true })
  watch(
    () => notices.data,
    found => (home.headlines = found!.data.map(({ title }) => title)),
  )
  watch(
    () => notices.failed,
    failed => failed && (home.headlines ??= []),
  )
  return { home, menu, load, firstLoad }
}
