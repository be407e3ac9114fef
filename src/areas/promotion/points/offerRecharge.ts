import { modal } from '@/kit/dialogs'
import { openPage } from '@/kit/pages'

/** For an order or a transfer that lacks `num` points. */
export async function offerRecharge(num: number) {
  if (await modal({ content: '剩余积分不足，请先充值？', ok: '去充值' }))
    await openPage('pages/integral/recharge', { num })
}
