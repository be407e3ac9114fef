import { useSubmit, type SubmitOptions } from '@/common/data/submit'
import { request } from '@/config/request'
import { toast } from '@/kit/dialogs'

interface RevokeOptions extends Pick<SubmitOptions, 'reread' | 'onLost'> {
  /** The toast after a revoke, and the one after a refusal that gives no reason. */
  texts: { revoked: string; refused?: string }
}

/** Takes an application back. `revoke` settles with true once the host has done it. */
export function useRevoke({ texts, ...afterLoss }: RevokeOptions) {
  const { submit: revoke, busy } = useSubmit(async (or_id: string | number) => {
    const { code, msg } = await request('order_operate/orderRefundRevoke', { or_id }, { isReturn: 1, movesMoney: true })
    toast(code === 200 ? texts.revoked : msg || texts.refused)
    return code === 200
  }, afterLoss)
  return { revoke, busy }
}
