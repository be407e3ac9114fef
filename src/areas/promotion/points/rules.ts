import { imgUrl } from '@/common/app'
import { openPage } from '@/kit/pages'

export const openPointsRules = () => openPage('pages/web/web_rule', { url: imgUrl('common/rule/integral.html') })
export const openRechargeRules = () =>
  openPage('pages/web/web_rule', { url: imgUrl('common/rule/integral_recharge.html') })
