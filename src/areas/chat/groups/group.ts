import { computed, reactive, ref } from 'vue'
import { coalesce } from '@/common/data/coalesce'
import { useRecord } from '@/common/data/record'
import { im, type Member, type Role } from '@/common/im'
import { asReply } from '@/common/im/replies'
import { TXIM } from '@/common/tim'
import { request } from '@/config/request'
import { usePage } from '@/kit/pages'
import { recordWith } from '@/kit/shape'
import type { GroupRecord } from './api'

/** What a page reads of its group. */
export interface GroupNeeds {
  /** The chat service's profile, with the user's role and name card. */
  profile?: boolean
  /** The host's record. "required": the page is nothing without it, so a refusal is toasted. */
  record?: boolean | 'required'
  /** All members, or the first so many (at most 100). */
  members?: 'all' | number
}
export type GroupState = ReturnType<typeof useGroup>

export const isManagerRole = (role: string | undefined) => role === 'owner' || role === 'admin'
export const announcementText = (record: GroupRecord | undefined) => record?.group_affiche?.content?.[0]?.content ?? ''
export const readGroupRecord = (gid: string) => request('chat_group/show', { gid }, { isReturn: 1 })

const ranks: Record<Role, number> = { owner: 0, admin: 1, member: 2 }
/** The owner, then the admins, then the rest; each in the given order. */
export const byRole = (members: Member[]) => members.toSorted((a, b) => ranks[a.role] - ranks[b.role])

/**
 * One group, read again whenever the user's groups change. A failure keeps what was read before.
 * Pages hold what the user types or marks apart from it, so that no reading overwrites that.
 */
export function useGroup(gid: string, needs: GroupNeeds) {
  const page = usePage()
  /** The group is dissolved, or the user is no longer in it. */
  const isGone = ref(false)

  async function readProfile() {
    const reply = await asReply(im.getGroupProfile({ groupID: gid }))
    if (reply.code === 200 || reply.code === 404) isGone.value = !reply.data?.selfInfo
    return reply
  }
  async function readMembers() {
    if (needs.members === 'all') return TXIM.getMemberList({ gid })
    return (await im.getGroupMemberList({ groupID: gid, count: needs.members })).memberList
  }

  const profile = useRecord(readProfile, { immediate: !!needs.profile, silent: true, duringSlide: true })
  const record = useRecord(() => readGroupRecord(gid), {
    immediate: !!needs.record,
    silent: needs.record !== 'required',
    shape: recordWith(),
  })
  const members = useRecord(() => asReply(readMembers()), { immediate: !!needs.members, silent: true })
  const load = () =>
    Promise.all([needs.profile && profile.load(), needs.record && record.load(), needs.members && members.load()])

  const loadAfterChange = coalesce(load)
  im.on('groups', () => page.shown && loadAfterChange())
  im.on('ready', () => page.shown && (profile.failed || members.failed) && load())

  const role = computed(() => (isGone.value ? undefined : profile.data?.selfInfo?.role))
  const isManager = computed(() => isManagerRole(role.value))
  const hasApplications = computed(() => isManager.value && !!record.data?.apply_count)
  return reactive({ gid, profile, record, members, role, isManager, hasApplications, isGone })
}
