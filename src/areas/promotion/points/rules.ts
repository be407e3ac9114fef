import { openRules } from '../rules'

export const openPointsRules = () => openRules('common/rule/integral.html')
export const openRechargeRules = () => openRules('common/rule/integral_recharge.html')
