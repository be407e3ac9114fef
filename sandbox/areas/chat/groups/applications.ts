/*
 * Decides how people get into a group and lets managers answer applications. `admitOrApply` either
 * adds the people at once or files an entry in `applications`. `pendingIn` brings that table into
 * line with the chat service before each listing: it copies in applications made there and drops
 * those that are settled. The actions reach a single application through `openApplication`, which
 * also checks that the caller manages its group.
 */
import { pageOf, type Context, type Handlers } from '../../../core/handlers'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { addMembers, prepareChats, sendAs } from '../../../services/chat'
import { custom } from '../../../services/chat/elements'
import { pushGroupChanged } from '../../../services/chat/groups'
import { authorOf, visitGroup, type Visit } from './records'

/** People who want to get into a group. */
export interface Entry {
  invitees: string[]
  /** Left out: the only invitee came by himself. */
  inviter?: string
  message: string
}
export const applications = table<Entry & { id: number; gid: string; isFromService?: boolean }>('group applications')

const namesOf = (accounts: string[]) => accounts.map(account => authorOf(account).nickname).join('、')

/** Puts people into the service's group, with the line that tells its members. */
function admit({ gid, group }: Visit, { invitees, inviter }: Entry) {
  // Invitees who are already members are left out, and if nobody remains, no line is sent.
  const added = invitees.filter(account => !group.members.has(account))
  if (!added[0]) return
  addMembers(gid, added, inviter)
  const intro = inviter ? `${namesOf([inviter])}邀请${namesOf(added)}加入了群聊` : `${namesOf(added)}加入了群聊`
  const line = custom(JSON.stringify({ source: 'chat_group.user.add', data: { intro } }))
  // Sent after `addMembers`, so that a newcomer who came by himself is a member when the line goes
  // out in his name.
  sendAs(inviter ?? added[0], gid, line, { noUnread: true })
}

/** Lets people in, or files their application. A repeated application replaces the former. */
export function admitOrApply(visit: Visit, entry: Entry) {
  // A manager skips the approval, for himself and for those he invites.
  if (!visit.record.needsApproval || visit.is.manager) return admit(visit, entry)
  // Lists are compared as text, so the same people in another order count as a new application:
  // "a,b" isn't "b,a".
  const former = pendingIn(visit).find(
    ({ inviter, invitees }) => inviter === entry.inviter && String(invitees) === String(entry.invitees),
  )
  // Just the message changes; the id and the place in the list stay.
  if (former) former.message = entry.message
  else applications.add({ gid: visit.gid, ...entry })
  pushGroupChanged(visit.chat)
}

/** Newest first, with those that were made at the chat service. */
export function pendingIn({ gid, group }: Visit) {
  // A function, not a list, because rows are added and removed between its calls.
  const filed = () => applications.filter(application => application.gid === gid)
  for (const [account, { applyMessage }] of group.applications)
    if (!filed().some(({ isFromService, invitees }) => isFromService && invitees[0] === account))
      applications.add({ gid, invitees: [account], message: applyMessage, isFromService: true })
  for (const application of filed()) {
    const { invitees, isFromService } = application
    // An application from the service counts as answered once the service no longer holds it.
    const isAnswered = isFromService && !group.applications.has(invitees[0]!)
    // An invitation for several people stays until all of them are in the group.
    if (isAnswered || invitees.every(account => group.members.has(account))) applications.remove(application)
  }
  return filed().toReversed()
}

function openApplication(id: string, context: Context) {
  if (!context.visitor) refuse('请先登录', 401)
  prepareChats(context)
  // The request carries no group, so the application supplies the `gid` for the check of standing.
  const application = applications.get(id) ?? refuse('申请不存在或已被处理')
  return { application, visit: visitGroup(application.gid, context, 'manager') }
}

export const applicationActions = {
  'chat_group/applyIndex': ({ gid, page }, context) => {
    const rows = pendingIn(visitGroup(gid, context, 'manager')).map(({ id, inviter, invitees }) => ({
      id,
      title: inviter ? `${namesOf([inviter])}邀请${namesOf(invitees)}加入群聊` : `${namesOf(invitees)}申请加入群聊`,
    }))
    return pageOf(rows, page)
  },
  'chat_group/applyShow': ({ id }, context) => {
    const { invitees, inviter, message } = openApplication(id, context).application
    return {
      invitee_list: invitees.map(authorOf),
      type: inviter ? 2 : 1,
      user: authorOf(inviter ?? invitees[0]!),
      message,
    }
  },
  'chat_group/applyOperate': ({ ids, type }, context) => {
    // All ids are opened before anything changes: one unknown id or a group the caller doesn't
    // manage refuses the whole batch.
    const opened = ids.split(',').map(id => openApplication(id, context))
    for (const { application, visit } of opened) {
      // Types other than '1' decline: the application goes and nobody is added.
      if (type === '1') admit(visit, application)
      // It must go from the service too, or `pendingIn` would file it again at the next listing.
      if (application.isFromService) visit.group.applications.delete(application.invitees[0]!)
      applications.remove(application)
      pushGroupChanged(visit.chat)
    }
    return null
  },
} satisfies Partial<Handlers>
