import type { Context } from '../../../core/handlers'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { accountOf, prepareChats } from '../../../services/chat'
import { profileOf } from '../../../services/chat/accounts'
import type { GroupChat } from '../../../services/chat/groups'
import { groups } from '../../../services/chat/store'

/**
 * What the host keeps of a group by itself, and where it can disagree with the chat service. Name, members and owner it
 * reads from the service. People are chat accounts.
 */
export interface HostGroup {
  id: string
  needsApproval: boolean
  admins: Set<string>
  remarks: Map<string, string>
}
export const hostGroups = table<HostGroup>('chat groups')

/** The host learns of a group when it is first asked about it. */
function hostGroupOf({ group }: GroupChat): HostGroup {
  const admins = [...group.members.values()].filter(({ role }) => role === 'admin').map(({ userID }) => userID)
  const record =
    hostGroups.get(group.groupID) ??
    hostGroups.add({
      id: group.groupID,
      needsApproval: group.joinOption === 'approval',
      admins: new Set(admins),
      remarks: new Map(),
    })
  for (const admin of record.admins) if (!group.members.has(admin)) record.admins.delete(admin)
  return record
}

export type Visit = ReturnType<typeof visitGroup>

/** A group as the caller stands to it. Refuses him unless he has the standing that is `needed`. */
export function visitGroup(gid: string, context: Context, needed?: 'member' | 'manager' | 'owner') {
  const account = accountOf(context.user, context.test)
  prepareChats(context)
  const chat = groups().get(gid) as GroupChat | undefined
  if (chat?.group.type !== 'Public') return refuse('群聊不存在')
  const record = hostGroupOf(chat)
  const role = chat.group.members.get(account)?.role
  const is = { member: !!role, manager: role === 'owner' || record.admins.has(account), owner: role === 'owner' }
  if (needed && !is[needed]) refuse(is.member ? '您没有权限进行该操作' : '您不在该群聊中')
  return { gid, chat, group: chat.group, record, account, is }
}

export function authorOf(account: string) {
  const { nick: nickname, avatar } = profileOf(account)
  return { nickname, avatar }
}
