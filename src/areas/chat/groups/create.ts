import { im, type Group } from '@/common/im'
import { ImUnanswered } from '@/common/im/errors'

/** The nickname's first seven UTF-16 units, without half an emoji at their end. */
const groupNameFor = (nickname: string) => `${nickname.slice(0, 7).replace(/[\uD800-\uDBFF]$/, '')}的群聊`

/**
 * Returns the function that creates a group. After a lost answer it finds that group rather than making a second, unless
 * other members have been chosen since: what is written for these must not reach the former ones.
 */
export function groupCreator(nickname: string) {
  const name = groupNameFor(nickname)
  /** The call whose answer was lost, with the user's groups before it. */
  let lost: { groups: Group[]; members: string } | undefined
  const isNew = ({ groupID }: Group) => lost?.groups.every(known => known.groupID !== groupID)

  return async (memberList: string[]) => {
    const groups = await im.getGroupList()
    const members = String(memberList)
    const made =
      lost?.members === members &&
      groups.find(group => isNew(group) && group.name === name && group.selfInfo?.role === 'owner')
    try {
      return made || (await im.createGroup({ name, memberList, maxMemberCount: 2000, joinOption: 'free' }))
    } catch (error) {
      if (error instanceof ImUnanswered) lost = { groups, members }
      throw error
    }
  }
}
