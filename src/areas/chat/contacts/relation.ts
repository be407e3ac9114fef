import { useRecord } from '@/common/data/record'
import { im, ImError, type Relation, type User } from '@/common/im'
import { asReply } from '@/common/im/replies'
import { usePage } from '@/kit/pages'

/** Another user, as the logged-in user sees them. */
export interface Contact {
  profile: User
  /** The user has them as a friend, whether or not it is mutual. */
  isFriend: boolean
  /** Empty unless the user has given a friend one. */
  remark: string
  /** They are on the user's blacklist. */
  isBlocked: boolean
}

const friendRelations: Relation[] = ['SNS_TYPE_A_WITH_B', 'SNS_TYPE_BOTH_WAY']

function firstOf<Row>([first]: Row[], failure: string): Row {
  if (!first) throw new ImError(404, failure)
  return first
}

async function readProfile(userIDList: string[], isFriend: boolean) {
  // Without the friend record only the remark is missing, so the plain profile serves instead.
  const friends = isFriend && (await im.getFriendProfile({ userIDList }).catch(() => undefined))
  if (friends) return firstOf(friends, '获取信息失败')
  return { profile: firstOf(await im.getUserProfile({ userIDList }), '获取信息失败'), remark: '' }
}

export async function readContact(account: string): Promise<Contact> {
  const userIDList = [account]
  const [relations, blacklist] = await Promise.all([
    im.checkFriend({ userIDList }).catch(() => []),
    // Nearly all of a card is usable without it.
    im.getBlacklist().catch((): string[] => []),
  ])
  const isFriend = friendRelations.includes(firstOf(relations, '获取好友关系失败').relation)
  const { profile, remark } = await readProfile(userIDList, isFriend)
  return { profile, remark, isFriend, isBlocked: blacklist.includes(account) }
}

/** A `useRecord` of a `Contact`. It follows changes while the page is open. */
export function useRelation(account: string) {
  const page = usePage()
  const relation = useRecord(() => asReply(readContact(account)))
  im.on('friends', () => page.shown && relation.load())
  return relation
}
