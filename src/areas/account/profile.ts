import { request, Unanswered } from '@/config/request'
import { session } from '@/config/session'
import { toast } from '@/kit/dialogs'

declare module '@/config/request' {
  interface Api {
    'User/getUserInfo': { reply: Profile }
    'User/profile': { send: ProfileChange }
  }
}
export interface Profile {
  /** `gender`: 1 is male. `birthday`: empty until set. */
  user: { avatar: string; nickname: string; gender: number; birthday: string }
  /** Province, city and district. Empty until chosen, which is possible only once. */
  user_final_address: string
}
export type ProfileChange =
  | { nickname: string }
  | { gender: 0 | 1 }
  | { birthday: string }
  | { img_key: string; avatar: string }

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
