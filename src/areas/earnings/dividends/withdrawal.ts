import { ref } from 'vue'
import { getMoneyInfo } from '@/areas/wallet/moneyInfo'
import { usePagedList } from '@/common/data/list'
import { useSubmit } from '@/common/data/submit'
import { useNotice } from '@/common/navigation/notice'
import { accepted, request } from '@/config/request'
import type { Holding } from './api'

/** The user's holdings, and the withdrawal of one's dividend into the energy balance. */
export function useHoldings() {
  const notify = useNotice()
  const keyword = ref('')
  const list = usePagedList((page, word) => request('dividend_stat/withdrawIndex', { page, keyword: word }), {
    once: true,
    word: keyword,
  })

  /** The rows and their buttons are away until the host has said what is left to withdraw. */
  function readAgain() {
    void getMoneyInfo()
    return list.reset()
  }

  const { submit: cash, busy } = useSubmit(
    async ({ sid, can_withdraw, withdraw_desc }: Holding) => {
      if (can_withdraw === 0) return notify({ title: '提示', content: withdraw_desc })
      await accepted(request('dividend_stat/withdraw', { sid }))
      void readAgain()
      await notify({ title: '提示', content: '您的分红收益已到能量余额' })
    },
    { onLost: readAgain },
  )
  return { keyword, list, cash, busy }
}
