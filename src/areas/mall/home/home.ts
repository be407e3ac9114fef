import { reactive } from 'vue'
import { getUserInfo } from '@/common/comjs'
import { request, Unanswered } from '@/config/request'
import { session } from '@/config/session'
import { networkType } from '@/kit/native'
import { storage } from '@/kit/storage'
import type { Banner, MenuEntry } from './api'
import { allowed } from './menu'

declare module '@/kit/storage' {
  interface Stored {
    /** What the home tab showed last, and to whom. */
    home: Shown & { user?: string | number }
    /** Keys of what is hidden from the user. */
    disableRules: string[]
  }
}
/** Undefined: still to come. */
interface Shown {
  ad?: Banner[]
  menu?: MenuEntry[]
  headlines?: string[]
}

/** The home tab's content. It begins with what this user saw last, so that there is something at once. */
export function useHome() {
  const last = storage.get('home')
  const { ad, menu, headlines } = (last?.user === session.user?.id && last) || {}
  let loading: Promise<boolean> | undefined
  /** True: the host knows the user. Who asks meanwhile shares the answer. */
  const load = () => (loading ??= ask().finally(() => (loading = undefined)))

  const home = reactive({
    ad,
    menu,
    headlines,
    loggedIn: !!session.user,
    /** There is no network, or nothing came over it. */
    lost: false,
    load,
  })

  async function ask(): Promise<boolean> {
    home.lost = ['none', '2g'].includes(networkType())
    if (home.lost) return false
    try {
      const { code, data, is_login } = await request('Index/index', {}, { method: 'GET', isReturn: 1 })
      if (code !== 200 || !data?.data) return false
      home.ad = data.data.ad
      home.loggedIn = is_login === 1
      home.menu = home.loggedIn ? await ownMenu(data.data.centermun) : data.data.centermun
      storage.set('home', { user: session.user?.id, ad: home.ad, menu: home.menu, headlines: home.headlines })
      return home.loggedIn
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
      home.lost = !home.ad
      return false
    } finally {
      // Nothing more comes: what isn't known by now isn't shown.
      if (!home.lost) {
        home.ad ??= []
        home.menu ??= []
      }
    }
  }

  /** The host tells by the way how the user is called now. */
  async function ownMenu(menu: MenuEntry[]) {
    const { code, data } = await getUserInfo()
    if (code !== 200) return home.menu
    const { avatar, nickname, mobile, email } = data.user
    session.patch({ avatar, nickname, mobile, email })
    storage.set('disableRules', data.permission.disable_rules)
    return allowed(menu, data.permission.disable_rules)
  }

  void request('system_notice/index').then(({ code, data }) => {
    if (code === 200) home.headlines = data.data.map(({ title }) => title)
  })
  return home
}
