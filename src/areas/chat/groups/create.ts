import { im, type Group } from '@/common/im'
import { ImUnanswered } from '@/common/im/errors'

/** The nickname's first seven UTF-16 units, without half an emoji at their end. */
const groupNameFor = (nickname: string) => `${nickname.slice(0, 7).replace(/[\uD800-\uDBFF]$/, '')}的群聊`

/** Returns the function that creates a group. After a lost answer it finds that group rather than making a second. */
export function groupCreator(nickname: string) {
  const name = groupNameFor(nickname)
  /** The user's groups before the call whose answer was lost. */
  let groupsBeforeLoss: Group[] | undefined
  const isNew = ({ groupID }: Group) => groupsBeforeLoss?.every(known => known.groupID !== groupID)

  return async (memberList: string[]) => {
    const groups = await im.getGroupList()
    const made = groups.find(group => isNew(group) && group.name === name && group.selfInfo?.role === 'owner')
    try {
      return made ?? (await im.createGroup({ name, memberList, maxMemberCount: 2000, joinOption: 'free' }))
    } catch (error) {
      if (error instanceof ImUnanswered) groupsBeforeLoss = groups
      throw error
    }
  }
}
