import { promiseTimeout } from '@vueuse/core'
import { shallowRef } from 'vue'
import { onNews } from '@/common/data/current'
import { request } from '@/config/request'
import { isStoredLogin, session } from '@/config/session'
import { listen, publish } from '@/kit/events'
import { onShow } from '@/kit/pages'
import { quietly } from '@/kit/quiet'
import { isTextOrNumber, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import type { MoneyRecord } from './api'

declare module '@/kit/storage' {
  interface Stored {
    moneyInfo: MoneyRecord
  }
}

/** The user's last known money record: the one that every page shows. It is cached, so that it is there at once. */
export const moneyInfo = shallowRef(
  storage.get('moneyInfo', recordWith({ balance: isTextOrNumber, promotion: isTextOrNumber })),
)

listen('loggedOut', () => {
  moneyInfo.value = undefined
  storage.remove('moneyInfo')
})

let latestRequest = 0
let shownRequest = 0
/** Reads the money record anew, for all pages. A reply that a newer one has overtaken isn't kept. */
export async function getMoneyInfo() {
  const requestId = ++latestRequest
  const reply = await request('user_money/home', {}, { method: 'GET', isReturn: 1 })
  if (reply.code === 200 && requestId > shownRequest && session.user) {
    shownRequest = requestId
    moneyInfo.value = reply.data
    if (isStoredLogin()) storage.set('moneyInfo', reply.data)
    publish('balancesRead', reply.data)
  }
  return reply
}

onNews(() => void (session.user && quietly(getMoneyInfo)))

/** In ms. How long a purchase waits for the balance, which its sheet can do without. */
const patience = 3000

export type Balances = Pick<MoneyRecord, 'balance' | 'promotion'>

export type FreshMoney = ReturnType<typeof useFreshMoney>

/** For a page that pays: reads the money record at every show. A failure is silent, as the sheet works without it. */
export function useFreshMoney() {
  let reading: Promise<boolean> | undefined
  /** Resolves with whether the host has answered. */
  function read() {
    reading = quietly(getMoneyInfo).then(
      ({ code }) => code === 200,
      () => false,
    )
    return reading
  }
  onShow(() => session.user && read())
  return {
    read,
    /**
     * The last read's record. One cached before isn't returned: it could rule out a balance that has grown. With `known`
     * balances, which the host has just stated elsewhere, it waits for no answer: they stand in for one that is missing.
     */
    async current(known?: Balances) {
      const last = reading
      void read() // money may have arrived since: the sheet that opens meanwhile takes it over
      const hasArrived = await Promise.race([last, known ? false : promiseTimeout(patience)])
      return hasArrived ? moneyInfo.value : known
    },
  }
}
