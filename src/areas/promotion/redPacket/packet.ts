import { ref, watch } from 'vue'
import { getMoneyInfo } from '@/areas/wallet/moneyInfo'
import { usePagedList } from '@/common/data/list'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { accepted, request } from '@/config/request'
import { modal, toast } from '@/kit/dialogs'
import { onPullDown } from '@/kit/pages'
import { recordWith } from '@/kit/shape'
import { isWithdrawable } from './progress'

export type RedPacket = ReturnType<typeof useRedPacket>

/** The user's red packet for some goods: its figures, its three lists, and the withdrawal. */
export function useRedPacket(goods_id: string) {
  const hbhlData = useRecord(() => request('goods_redbag_hl/home', { goods_id }), {
    once: 'perUser',
    shape: recordWith(),
  })
  const options = { once: 'perUser', pullDown: false } as const
  const lists = {
    payouts: usePagedList(() => request('goods_redbag_hl/withdrawCarouselIndex', { goods_id }), options),
    collected: usePagedList(page => request('goods_redbag_hl/hasAmountIndex', { goods_id, page }), options),
    expected: usePagedList(page => request('goods_redbag_hl/planAmountIndex', { goods_id, page }), options),
  }
  const reloadLists = () => Object.values(lists).forEach(list => void list.reload())
  onPullDown(() => {
    const figures = hbhlData.load()
    reloadLists()
    return figures
  })

  const isWithdrawalOpen = ref(false)
  watch(
    () => hbhlData.data,
    record => (isWithdrawalOpen.value ||= isWithdrawable(record!)),
  )

  function reloadRest() {
    reloadLists()
    void getMoneyInfo()
  }
  const {
    submit: cash,
    busy,
    readAgain,
  } = useSubmit(
    async (): Promise<void> => {
      if (!isWithdrawable(hbhlData.data!)) return toast('暂无可提现金额')
      if (!(await modal({ title: '提示', content: '确认提现到能量余额吗？' }))) return
      await accepted(request('goods_redbag_hl/withdraw', { goods_id }))
      isWithdrawalOpen.value = false
      toast('提现成功')
      await readAgain()
    },
    { reread: hbhlData, onReread: reloadRest },
  )

  return { hbhlData, lists, isWithdrawalOpen, cash, busy }
}
