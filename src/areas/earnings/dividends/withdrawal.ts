import { ref } from 'vue'
import { usePagedList } from '@/common/data/list'
import { useSubmit } from '@/common/data/submit'
import { request } from '@/config/request'
import { modal, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import type { Holding } from './api'

const notify = (content: string) => modal({ title: '提示', content, cancel: false })

/** The user's holdings, and the withdrawal of one's dividend into the energy balance. */
export function useHoldings() {
  const page = usePage()
  const keyword = ref('')
  const list = usePagedList((page, word) => request('dividend_stat/withdrawIndex', { page, keyword: word }), {
    word: keyword,
    pastEnd: true,
  })

  // `reset` takes the rows and their buttons away until the host has said what is left to withdraw.
  const { submit: cash, busy } = useSubmit(
    async ({ sid, can_withdraw, withdraw_desc }: Holding) => {
      if (String(can_withdraw) === '0') return notify(withdraw_desc)
      const { code, msg } = await request('dividend_stat/withdraw', { sid }, { movesMoney: true })
      if (code !== 200) return toast(msg)
      void list.reset()
      if (page.shown) await notify('您的分红收益已到能量余额')
    },
    { onLost: list.reset },
  )
  return { keyword, list, cash, busy }
}
