/*
 * Handles a group's settings, admins, invitations and change of owner. The actions start with
 * `visitGroup`, which finds the group and refuses a caller without the needed standing, and then
 * work on the visit it returns. Host data such as admins and remarks is changed on `visit.record`,
 * while members and ownership go through the chat service. New people pass through `admitOrApply`,
 * which decides between joining and applying.
 */
import type { Context, Handlers } from '../../../core/handlers'
import { findPerson } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { memory } from '../../../core/tables'
import { accountOf, transferOwnership } from '../../../services/chat'
import { exists } from '../../../services/chat/accounts'
import { scannableCodes, type ScannableCode } from '../../../services/phone/cards'
import { currentAnnouncement } from './announcements'
import { admitOrApply, pendingIn } from './applications'
import { visitGroup, type Visit } from './records'

const flag = (isSet: boolean) => (isSet ? 1 : 0)

/** The scanner offers the code that a member was handed last. */
const lastCode = memory('last group code', (): ScannableCode[] => [])
scannableCodes.set('groups', lastCode)

/** Refuses unless the account is in the group and isn't its owner. */
function subordinate({ group }: Visit, account: string) {
  // Returns the account itself, so that callers can check and use it in one expression.
  const member = group.members.get(account) ?? refuse('对方不在该群聊中')
  return member.role === 'owner' ? refuse('不能对群主进行该操作') : account
}
const accountById = (id: string, { test }: Context) => accountOf(findPerson(id), test)

const changeAdmins =
  (change: 'add' | 'delete'): Handlers['chat_group/adminAdd'] =>
  ({ gid, user_ids }, context) => {
    const visit = visitGroup(gid, context, 'owner')
    // The whole list is checked before the first change, so one stranger or the owner among the
    // ids refuses the request and leaves the admins as they were.
    const accounts = (JSON.parse(user_ids) as string[]).map(account => subordinate(visit, account))
    for (const account of accounts) visit.record.admins[change](account)
    return null
  }

export const groupActions = {
  'chat_group/show': ({ gid }, context) => {
    const visit = visitGroup(gid, context)
    const { group, record, account, is } = visit
    // `share_id` names the caller as the one who shows the code; `userQrcodeAdd` later checks that
    // he is still a member.
    const qrcode = JSON.stringify({ s: 'chat_group', gid, share_id: String(context.user.id) })
    // Slot 0 is overwritten each time, so the scanner offers one group code at most. A visitor
    // from outside gets the code in the reply but doesn't replace the scanner's.
    if (is.member) lastCode()[0] = { label: `Group: ${group.name}`, text: () => qrcode }
    return {
      name: group.name,
      avatar: group.avatar,
      members_count: group.members.size,
      qrcode,
      apply_status: flag(record.needsApproval),
      apply_count: is.member ? pendingIn(visit).length : 0,
      is_admin: flag(is.manager),
      is_join: flag(is.member),
      group_affiche: is.member ? currentAnnouncement(gid) : null,
      group_remark: record.remarks.get(account) ?? '',
    }
  },
  'chat_group/update': ({ gid, apply_status }, context) => {
    // Values other than the string '1' turn approval off. Applications already filed are left
    // alone.
    visitGroup(gid, context, 'manager').record.needsApproval = apply_status === '1'
    return null
  },
  'chat_group/userExtUpdate': ({ gid, group_remark }, context) => {
    const { record, account } = visitGroup(gid, context, 'member')
    // Kept by account, so a remark is seen by the member who wrote it and by nobody else.
    record.remarks.set(account, group_remark)
    return null
  },
  'chat_group/adminAdd': changeAdmins('add'),
  'chat_group/adminDelete': changeAdmins('delete'),

  'chat_group/userAdd': ({ gid, user_ids, message }, context) => {
    // Membership is enough to invite; whether the invitees get in at once is settled by
    // `admitOrApply`.
    const visit = visitGroup(gid, context, 'member')
    const invitees = user_ids.split(',')
    if (!invitees.every(exists)) refuse('用户不存在')
    admitOrApply(visit, { invitees, inviter: visit.account, message })
    return null
  },
  'chat_group/userQrcodeAdd': ({ gid, message, share_id }, context) => {
    const visit = visitGroup(gid, context)
    // A code is valid while the member who showed it is in the group.
    if (!visit.group.members.has(accountOf({ id: Number(share_id) }, context.test))) refuse('二维码已失效')
    // No inviter is passed, which marks the caller as someone who came by himself.
    admitOrApply(visit, { invitees: [visit.account], message })
    return null
  },

  'chat_group/modifyHolder': ({ union_chat_id, promote_user_id }, context) => {
    const visit = visitGroup(union_chat_id, context, 'owner')
    const heir = subordinate(visit, accountById(promote_user_id, context))
    // The host keeps admins apart from the service's roles. Without this the new owner would stay
    // in the admin set and still be a manager after handing the group on.
    visit.record.admins.delete(heir)
    transferOwnership(visit.gid, visit.account, heir)
    return null
  },
  // These two only give their consent: the page then changes the members with another call.
  'chat_group/invite': ({ union_id, holder_id, invite_user_id }, context) => {
    // `holder_id` must be the caller himself, even though he has already proved to be the owner.
    const { account, group } = visitGroup(union_id, context, 'owner')
    if (accountById(holder_id, context) !== account) refuse('您没有权限进行该操作')
    return group.members.has(accountById(invite_user_id, context)) ? refuse('对方已在该群聊中') : null
  },
  'chat_group/quitUnion': ({ union_id, quit_user_id }, context) => {
    // Run for its refusals: the person must be in the group and not be its owner.
    subordinate(visitGroup(union_id, context, 'owner'), accountById(quit_user_id, context))
    return null
  },
} satisfies Partial<Handlers>
