import { me, refreshMe } from '@/areas/account/me/me'
import { useOpening } from '@/common/data/submit'
import { modal } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { moneyInfo } from './moneyInfo'

const partnerLevel = 4
const notPartner = { title: '温馨提示', content: '您还不是业务合伙人不可以提现哦' }

/** Only business partners may withdraw their income. The others are offered the application. */
export function useWithdrawIncome() {
  const page = usePage()
  return useOpening(async () => {
    if (!me.record) await refreshMe()
    if (me.record?.level === partnerLevel)
      return page.open('pages/template/wallet/cashApply', { num: moneyInfo.value?.promotion ?? 0, source: 'promotion' })
    if (!page.isOnTop) return
    if (me.record?.permission?.disable_rules.includes('partner_apply')) await modal({ ...notPartner, cancel: false })
    else if (await modal({ ...notPartner, cancel: '残忍拒绝', ok: '立即申请' }))
      await page.open('pages/tools/partner/list')
  }).submit
}
