import { request, Unanswered } from '@/config/request'
import { session } from '@/config/session'
import { toast } from '@/kit/dialogs'
import type { ProfileChange } from './api'

declare module '@/kit/events' {
  interface Events {
    /** The user has a new nickname. */
    update_name: string
  }
}

/** True if the host accepted the change. A new nickname or avatar is also written to the session. */
export async function saveProfile(change: ProfileChange): Promise<boolean> {
  try {
    const { code, msg } = await request('User/profile', change, { isReturn: 1 })
    if (code !== 200) toast(msg || '操作失败')
    else if ('nickname' in change) session.patch(change)
    else if ('avatar' in change) session.patch({ avatar: change.avatar })
    return code === 200
  } catch (error) {
    if (!(error instanceof Unanswered)) throw error
    if (error.why === 'failed') toast('操作失败')
    return false
  }
}
