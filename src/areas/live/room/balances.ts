import { computed } from 'vue'
import { getMoneyInfo } from '@/areas/wallet/moneyInfo'
import { useRecord } from '@/common/data/record'

/** What the user can pay with in a room. Both balances are 0 until `money.load` has read them. */
export function useBalances() {
  const money = useRecord(getMoneyInfo, { silent: true, immediate: false })
  return {
    money,
    chengCoin: computed(() => money.data?.cheng_coin ?? 0),
    user_money_balance: computed(() => money.data?.balance ?? 0),
  }
}
