import { modal } from '@/kit/dialogs'

/** Asks before a second try of what may have gone through already. */
export const confirmResend = (action: '提交' | '支付' = '提交') =>
  modal({ content: `上次${action}可能已经成功，仍要再次${action}吗？`, ok: `再次${action}` })
