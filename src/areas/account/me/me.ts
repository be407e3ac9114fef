import { reactive } from 'vue'
import { getUserInfo } from '@/common/app/userInfo'
import { isStoredLogin, session } from '@/config/session'
import { listen } from '@/kit/events'
import { isText, isTextOrNumber, listOf, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import { getMoneyInfo } from '@/areas/wallet/moneyInfo'
import type { UserRecord } from '../api'

declare module '@/kit/storage' {
  interface Stored {
    me: CachedUser
    /** Keys of the menu entries hidden from the user. */
    disableRules: string[]
  }
}
interface CachedUser {
  /** Undefined until the host has answered. */
  record?: UserRecord
}

const cachedShape = recordWith({
  record: recordWith({
    user: recordWith(),
    permission: recordWith({ disable_rules: listOf(isText) }),
    user_money: recordWith({ money_balance: isTextOrNumber }),
  }),
})

/** The user's record, cached in storage so that the "me" tab renders at once. */
export const me = reactive<CachedUser>({ ...storage.get('me', cachedShape) })

/** Counts requests and changes, so that an outdated reply is ignored. */
let requestId = 0
function cache(record: UserRecord) {
  me.record = record
  if (isStoredLogin()) storage.set('me', me)
}
listen('loggedOut', () => {
  requestId++
  me.record = undefined
  storage.remove('me')
  storage.remove('disableRules')
})

export async function refreshMe({ money = false } = {}) {
  const mine = ++requestId
  const { code, data } = await getUserInfo()
  if (code !== 200 || mine !== requestId) return
  const { avatar, nickname, mobile, email } = data.user
  session.patch({ avatar, nickname, mobile, email })
  if (isStoredLogin()) storage.set('disableRules', data.permission.disable_rules)
  cache(data)
  if (money) await getMoneyInfo()
}

/** Applies a change that the host has accepted. */
export function changeMe(changes: Partial<UserRecord>) {
  requestId++
  if (me.record) cache({ ...me.record, ...changes })
}
