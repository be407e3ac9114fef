import { useSubmit } from '@/common/data/submit'
import { request } from '@/config/request'
import { toast } from '@/kit/dialogs'

interface RevokeOptions {
  /** The toast after a revoke, and the one after a refusal that gives no reason. */
  texts: { revoked: string; refused?: string }
  /** No answer came: read the refund's state again. */
  onLost: () => unknown
}

/** Takes an application back. `revoke` settles with true once the host has done it. */
export function useRevoke({ texts, onLost }: RevokeOptions) {
  const { submit: revoke, busy } = useSubmit(
    async (or_id: string | number) => {
      const { code, msg } = await request(
        'order_operate/orderRefundRevoke',
        { or_id },
        { isReturn: 1, movesMoney: true },
      )
      toast(code === 200 ? texts.revoked : msg || texts.refused)
      return code === 200
    },
    { onLost },
  )
  return { revoke, busy }
}
