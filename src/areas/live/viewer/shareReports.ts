import { request, type Id } from '@/config/request'
import { toast } from '@/kit/dialogs'

/** Tells the host of the visit, and through whose share it came. */
export async function reportVisit(live_id: Id, shareUserId: string | undefined) {
  if (shareUserId) void request('live_new/shareVisit', { live_id, share_user_id: shareUserId }, { isReturn: 1 })
  const { code, msg } = await request('live_new/shareShow', { live_id }, { isReturn: 1 })
  if (code !== 200) toast(msg)
}

/** Tells the host that the room was shared to WeChat. */
export const reportShare = (live_id: Id) => request('live_new/share', { live_id })
