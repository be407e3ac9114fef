/*
 * Answers the host's own chat requests: a log of friend and group applications, checks on
 * friendships, and transfers of points. The log is a table apart from the chat service, which
 * holds the friendships and pending requests, so handlers read the service's state and write only
 * to the log. The table starts with 36 rows for user 1, of which the first 19 are for friendship
 * and the other 17 for a group.
 */
import type { LoggedRequest } from '@/areas/chat/legacy/api'
import { isCount } from '../../../core/fields'
import { pageOf, type Context, type Handlers } from '../../../core/handlers'
import { changeBalance } from '../../../core/money'
import { checkPayPassword, findPerson, picture } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { accountOf } from '../../../services/chat'
import { accountStateOf } from '../../../services/chat/store'
import { neighbours } from '../neighbours'

/**
 * `to` decides who may see and delete a row; `from` finds a requester's earlier row. Both are
 * stripped before a row is sent out.
 */
interface RequestRecord extends LoggedRequest {
  /** Who was asked: the friend, or the group's owner. */
  to: number
  /** The requester's user id; the seeded ones have none. */
  from?: number
}

const reasons = ['我是隔壁院子的', '市集上聊过的', '朋友推荐的', '想一起去徒步']

/** The host's own log of requests. Those with a `name` are for a group. */
const loggedRequests = table<RequestRecord>('logged chat requests', () =>
  neighbours(36).map(({ nickname, avatar }, at) => ({
    id: at + 1,
    to: 1,
    nickname,
    avatar,
    apply_status: (at * 3) % 4,
    remarks: reasons[at % reasons.length]!,
    name: at < 19 ? undefined : '苍山徒步小队',
  })),
)

/**
 * One table serves both logs, and the presence of `name` tells them apart. Rows are added at the
 * end, so reversing puts the newest first: user 1's seeded friend requests start at id 19. The
 * reversal works on the mapped copy and leaves the table's order alone.
 */
function logPage(isForGroups: boolean, { page, limit }: { page: string; limit: string }, { user, origin }: Context) {
  const rows = loggedRequests
    .filter(({ to, name }) => to === user.id && !!name === isForGroups)
    .map(({ to: _to, from: _from, ...row }) => ({ ...row, avatar: picture(row.avatar, origin) }))
  return pageOf(rows.reverse(), page, Number(limit))
}

/**
 * Someone else's row gets the same refusal as a missing one. Ids are compared as strings because
 * the field arrives as text.
 */
function deleteRequest({ id }: { id: string }, { user }: Context) {
  const row = loggedRequests.find(row => String(row.id) === id && row.to === user.id) ?? refuse('申请不存在')
  loggedRequests.remove(row)
  return null
}

/**
 * Resolves the other party and refuses the user's own id, so that nobody applies or transfers
 * points to himself.
 */
function otherUser(id: string, { user }: Context) {
  const other = findPerson(id)
  return other.id === user.id ? refuse('不能对自己操作') : other
}

/** Friendships are the chat service's; the host only looks them up. */
const isFriend = (id: string, { user, test }: Context) =>
  accountStateOf(accountOf(user, test)).friends.has(accountOf({ id: Number(id) }, test))

export const legacyActions = {
  'chat_user/applyfriends': ({ apply_friend_id, remarks }, context) => {
    const { user, test } = context
    const other = otherUser(apply_friend_id, context)
    // Looks at the chat state of the user who is applying, not at the log.
    if (accountStateOf(accountOf(user, test)).requests.has(accountOf(other, test))) refuse('already_apply')
    // Applying again replaces the earlier row, so a pair keeps one entry and it moves to the top
    // of the log. Seeded rows have no `from` and are not matched.
    const earlier = loggedRequests.find(({ from, to }) => from === user.id && to === other.id)
    if (earlier) loggedRequests.remove(earlier)
    const { nickname, avatar } = user
    loggedRequests.add({ from: user.id, to: other.id, nickname, avatar, apply_status: 0, remarks })
    return null
  },
  'chat_user/delfriends': ({ friend_id }, context) => (isFriend(friend_id, context) ? null : refuse('该用户暂无好友')),
  'chat_group/editNickName': ({ to_user_id }, context) =>
    isFriend(to_user_id, context) ? null : refuse('对方不是您的好友'),
  'chat_user/applylist': (fields, context) => logPage(false, fields, context),
  'chat_group/applyChatGroupLog': (fields, context) => logPage(true, fields, context).data,
  'chat_user/delUserApply': deleteRequest,
  'chat_group/delUnionApply': deleteRequest,
  'transfer/integralSubmit': ({ receive_id, amount, pay_password }, context) => {
    const { user } = context
    const receiver = otherUser(receive_id, context)
    // Comes before the sign is flipped below: a negative amount would otherwise turn the transfer
    // round.
    if (!isCount(amount)) refuse('转赠数量需为正整数')
    checkPayPassword(user, pay_password)
    // The receiver, amount and password are all checked by now, so a refusal there leaves both
    // balances alone. A transfer of 25 books -25 here and 25 on the receiver, each naming the
    // other party.
    changeBalance(user, 'points', -Number(amount), `转赠给${receiver.nickname}`)
    changeBalance(receiver, 'points', Number(amount), `来自${user.nickname}的转赠`)
    return null
  },
} satisfies Partial<Handlers>
