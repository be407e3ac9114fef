import { getMoneyInfo } from '../moneyInfo'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { accepted, request } from '@/config/request'
import { modal, toast } from '@/kit/dialogs'
import { listOf, recordWith, type Shape } from '@/kit/shape'

type FiguresAction = `share/${'directRebate' | 'channelRebate' | 'inviteRegister' | 'directChannel'}`

/** The report has its own texts for refusals. */
const useRecordOr = <T>(refusal: string, ask: () => Promise<{ code: number; data: T }>, shape?: Shape) =>
  useRecord(async () => ({ ...(await ask()), msg: refusal }), { once: true, shape })
const useFigures = (action: FiguresAction, refusal: string) =>
  useRecordOr(refusal, () => request(action, {}, { method: 'GET' }))

const summaryShape = recordWith({ wallet: recordWith(), stat: listOf(recordWith()) })

export function useCommissionReport() {
  const summary = useRecordOr('获取参数失败', () => request('share/stat', {}, { method: 'GET' }), summaryShape)
  const figures = {
    directGuestData: useFigures('share/directRebate', '获取直客佣金失败'),
    channelData: useFigures('share/channelRebate', '获取渠道佣金失败'),
    registerData: useFigures('share/inviteRegister', '获取邀请注册失败'),
    firstChannelData: useFigures('share/directChannel', '获取首推渠道失败'),
  }

  const { submit: withdrawMoney } = useSubmit(
    async () => {
      const shown = summary.data!
      if (shown.wallet.share === '0.00') return toast('暂无可提现佣金')
      if (!(await modal({ title: '提示', content: '确认提现到能量余额吗？' }))) return
      await accepted(request('share/withdraw'))
      summary.data = { ...shown, wallet: { share: '0.00' } }
      void getMoneyInfo()
    },
    {
      // The amount is unknown now, so it goes, and the button with it, until it has been read again.
      onLost() {
        summary.data = undefined
        void summary.load()
        void getMoneyInfo()
      },
    },
  )

  return { summary, figures, withdrawMoney }
}
