import { computed } from 'vue'
import { getMoneyInfo } from '@/areas/wallet/moneyInfo'
import { useRecord } from '@/common/data/record'
import { session } from '@/config/session'
import { onShow } from '@/kit/pages'
import { quietly } from '@/kit/quiet'

export const shortOfBalance = '您的能量余额不足，请问是否充值？'

export type EnergyBalance = ReturnType<typeof useEnergyBalance>

/** The energy balance, read at each show so that a top-up on another page counts. It is 0 until then. */
export function useEnergyBalance() {
  const money = useRecord(getMoneyInfo, { silent: true, immediate: false })
  onShow(() => session.user && quietly(money.load))
  return {
    money,
    balance: computed(() => money.data?.balance ?? 0),
    /** True if the host has answered. */
    async read() {
      await money.load()
      return !money.failed
    },
  }
}
