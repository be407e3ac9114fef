import { accepted, request, type Id } from '@/config/request'

/** Tells the host of the visit, and through whose share it came. */
export async function reportVisit(live_id: Id, shareUserId: string | undefined) {
  if (shareUserId) void request('live_new/shareVisit', { live_id, share_user_id: shareUserId }, { isReturn: 1 })
  await accepted(request('live_new/shareShow', { live_id }, { isReturn: 1 }))
}

/** Tells the host that the room was shared to WeChat. */
export const reportShare = (live_id: Id) => request('live_new/share', { live_id })
