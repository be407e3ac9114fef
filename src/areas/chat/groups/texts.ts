/*
 * Describes each editable group text as data, so that one page can serve them all: what to load,
 * how to read the current value, check the input and store it. `save` checks nothing itself, so
 * `problem` has to be asked first.
 */
import { getBytes } from '@/common/format/textLength'
import { im } from '@/common/im'
import { asReply } from '@/common/im/replies'
import { request } from '@/config/request'
import type { GroupNeeds, GroupState } from './group'

/** A text of a group that has a page for editing it. */
export interface GroupText {
  heading: string
  tip: string
  /**
   * `read` and `save` must keep to the parts requested here.
   */
  needs: GroupNeeds
  read: (group: GroupState) => string | undefined
  maxlength?: number
  /** The toast for a text that can't be saved. */
  problem: (name: string) => string | false
  save: (group: GroupState, name: string) => Promise<{ code: number; msg: string }>
  savedToast?: string
}

export const groupTexts = {
  name: {
    heading: '修改群聊名称',
    tip: '修改群聊名称后，将在群内通知其他成员',
    needs: { profile: true },
    read: ({ profile }) => profile.data?.name,
    // False means the name can be saved; exactly 100 bytes still passes.
    problem: name => (name ? getBytes(name) > 100 && '输入名称超过字数限制' : '请输入名称'),
    save: ({ gid }, name) => asReply(im.updateGroupProfile({ groupID: gid, name })),
  },
  nameCard: {
    heading: '我在群里的昵称',
    tip: '昵称修改后，只会在此群内显示，群内成员都可以看见。',
    needs: { profile: true },
    read: ({ profile }) => profile.data?.selfInfo?.nameCard,
    // Has no check for an empty text, unlike `name`.
    problem: name => getBytes(name) > 50 && '输入昵称超过字数限制',
    save: ({ gid, profile }, nameCard) =>
      asReply(im.setGroupMemberNameCard({ groupID: gid, userID: profile.data?.selfInfo?.userID, nameCard })),
  },
  remark: {
    heading: '备注',
    tip: '群聊的备注仅自己可见',
    needs: { record: 'required' },
    // `||` rather than `??`, so an empty remark also falls back to the group's name.
    read: ({ record }) => record.data?.group_remark || record.data?.name,
    maxlength: 20,
    // Counts UTF-16 units, so many emoji take two of the 20.
    problem: name => name.length > 20 && '名称不能超过20个字符',
    save: ({ gid }, group_remark) => request('chat_group/userExtUpdate', { gid, group_remark }),
    savedToast: '已修改',
  },
} satisfies Record<string, GroupText>
