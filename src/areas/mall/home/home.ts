import { computed, reactive, ref } from 'vue'
import { me, refreshMe } from '@/areas/account/me/me'
import { request, Unanswered } from '@/config/request'
import { session } from '@/config/session'
import { networkType } from '@/kit/native'
import { isText, listOf, optional, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import type { HomeRecord } from './api'
import { visibleEntries } from './menu'

declare module '@/kit/storage' {
  interface Stored {
    /** What the home tab showed last. */
    home: Known
  }
}
/** Undefined: still to come. */
interface Known extends Partial<HomeRecord> {
  headlines?: string[]
}
const knownShape = recordWith({
  ad: optional(listOf(recordWith({ imageurl: isText }))),
  centermun: optional(listOf(recordWith({ path: isText, image: isText, name: isText }))),
  headlines: optional(listOf(isText)),
})

/** The home tab's content. It begins with what was there last, so that there is something at once. */
export function useHome() {
  const home = reactive<Known & { loggedIn: boolean; lost: boolean }>({
    ...storage.get('home', knownShape),
    loggedIn: !!session.user,
    /** There is no network, or nothing came over it. */
    lost: false,
  })
  /** The host has been asked what is hidden from the user, whatever came of it. */
  const asked = ref(false)
  const menu = computed(() => {
    if (!home.loggedIn || !home.centermun?.length) return home.centermun
    if (me.record) return visibleEntries(home.centermun, me.record.permission.disable_rules)
    return asked.value ? [] : undefined
  })

  let loading: Promise<boolean> | undefined
  /** True: the host knows the user. Who asks meanwhile shares the answer. */
  const load = () => (loading ??= ask().finally(() => (loading = undefined)))

  async function ask(): Promise<boolean> {
    home.lost = ['none', '2g'].includes(networkType())
    if (home.lost) return false
    try {
      const { code, data, is_login } = await request('Index/index', {}, { method: 'GET', isReturn: 1 })
      if (code !== 200 || !data?.data) return false
      const { ad, centermun } = data.data
      Object.assign(home, { ad, centermun, loggedIn: is_login === 1 })
      storage.set('home', { ad, centermun, headlines: home.headlines })
      if (home.loggedIn) void refreshMe().finally(() => (asked.value = true))
      return home.loggedIn
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
      home.lost = !home.ad
      return false
    } finally {
      // Nothing more comes: what isn't known by now isn't shown.
      if (!home.lost) {
        home.ad ??= []
        home.centermun ??= []
      }
    }
  }

  void request('system_notice/index').then(({ code, data }) => {
    if (code === 200) home.headlines = data.data.map(({ title }) => title)
  })
  return { home, menu, load }
}
