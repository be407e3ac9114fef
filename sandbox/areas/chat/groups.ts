/*
 * Tells a logged-in visitor how many applications a group holds, counted in the chat store; others
 * get a 401.
 */
import type { Handlers } from '../../core/handlers'
import { refuse } from '../../core/refuse'
import { groups } from '../../services/chat/store'

export const groupActions = {
  'chat_group/show': ({ gid }, { visitor }) => {
    if (!visitor) refuse('请先登录', 401)
    const group = groups().get(gid)?.group ?? refuse('群聊不存在')
    return { apply_count: group.applications.size }
  },
} satisfies Partial<Handlers>
