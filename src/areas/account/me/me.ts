import { reactive } from 'vue'
import { getMoneyInfo, getUserInfo } from '@/common/app/comjs'
import { session } from '@/config/session'
import { listen } from '@/kit/events'
import { isText, isTextOrNumber, listOf, optional, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import type { MoneyRecord } from '@/areas/wallet/api'
import type { UserRecord } from '../api'

declare module '@/kit/storage' {
  interface Stored {
    me: Known
    /** Keys of what is hidden from the user. */
    disableRules: string[]
  }
}
/** Undefined: the host hasn't told yet. */
interface Known {
  record?: UserRecord
  money?: MoneyRecord
}

const knownShape = recordWith({
  record: recordWith({
    user: recordWith({ id: isTextOrNumber }),
    permission: recordWith({ disable_rules: listOf(isText) }),
    user_money: recordWith({ money_balance: isTextOrNumber }),
  }),
  money: optional(recordWith()),
})

const last = storage.get('me', knownShape)
/** What the host told last about the user. It outlives the app, so that his page is there at once. */
export const me = reactive<Known>(String(last?.record?.user.id) === String(session.user?.id) ? { ...last } : {})

/** Replies to what was asked before the last change are out of date. */
let asked = 0
function keep(news: Known) {
  Object.assign(me, news)
  storage.set('me', me)
}
listen('loggedOut', () => {
  asked++
  me.record = me.money = undefined
  storage.remove('me')
  storage.remove('disableRules')
})

export async function refreshMe({ money = false } = {}) {
  const mine = ++asked
  const { code, data } = await getUserInfo()
  if (code !== 200 || mine !== asked) return
  const { avatar, nickname, mobile, email } = data.user
  session.patch({ avatar, nickname, mobile, email })
  storage.set('disableRules', data.permission.disable_rules)
  keep({ record: data })
  if (!money) return
  const purse = await getMoneyInfo()
  if (purse.code === 200 && mine === asked) keep({ money: purse.data })
}

/** The host has taken a change. */
export function changeMe(changes: Partial<UserRecord>) {
  asked++
  if (me.record) keep({ record: { ...me.record, ...changes } })
}
