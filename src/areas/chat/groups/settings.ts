import { computed, ref } from 'vue'
import { useSubmit } from '@/common/data/submit'
import { im } from '@/common/im'
import { ImUnanswered } from '@/common/im/errors'
import { asReply } from '@/common/im/replies'
import { accepted, request, Unanswered } from '@/config/request'
import { session } from '@/config/session'
import { loading, modal } from '@/kit/dialogs'
import { stack, usePage, type Page } from '@/kit/pages'
import { readGroupRecord, type GroupState } from './group'

/** The switch for join approval, which both the chat service and the host must take. */
export function useApproval(group: GroupState) {
  const { gid } = group
  const wanted = ref<boolean>()
  const verify = computed(() => wanted.value ?? group.profile.data?.joinOption === 'approval')
  async function tellService(isOn: boolean) {
    const joinOption = isOn ? 'approval' : 'free'
    try {
      await im.updateGroupProfile({ groupID: gid, joinOption })
    } catch (error) {
      // Without an answer the service may have taken it, and then the host must be told too.
      if (!(error instanceof ImUnanswered)) throw error
      if ((await im.getGroupProfile({ groupID: gid })).joinOption !== joinOption) throw error
    }
  }

  async function tellHost(isOn: boolean) {
    try {
      await accepted(request('chat_group/update', { gid, apply_status: isOn ? 1 : 0 }, { isReturn: 1 }))
    } catch (error) {
      if (!(error instanceof Unanswered) || error.why !== 'failed') throw error
      const { code, data } = await readGroupRecord(gid)
      if (code !== 200 || (data?.apply_status === 1) !== isOn) throw error
    }
  }

  async function save(isOn: boolean) {
    const manager = session.user?.id
    await accepted(asReply(tellService(isOn)).finally(loading()))
    try {
      await tellHost(isOn)
    } catch (error) {
      // The host decides who gets in, so the service must not promise anything else.
      if (session.user?.id === manager) await asReply(tellService(!isOn))
      throw error
    }
  }

  const { submit: toggle } = useSubmit(async () => {
    wanted.value = !verify.value
    try {
      await save(wanted.value)
      await group.profile.load()
    } catch (error) {
      void group.profile.load() // not awaited, so that the switch goes back at once: offline it takes long
      throw error
    } finally {
      wanted.value = undefined
    }
  })
  return { verify, toggle }
}

const conversationRoutes: Page['route'][] = ['pages/chat/groupChat/chat', 'pages/chat/groupChat/chatSearch']

/** The owner dissolves the group; everybody else quits it. */
export function useLeaveGroup(group: GroupState) {
  const page = usePage()
  const { gid: groupID } = group

  /** From a found message, the group's search, settings and conversation lie further down. */
  function pagesToClose() {
    const lowest = stack.findIndex(({ route, query }) => conversationRoutes.includes(route) && query.id === groupID)
    if (lowest >= 0) return stack.length - lowest
    // After a reload the conversation is only in the browser's history.
    return page.below ? 1 : 2
  }

  return useSubmit(async () => {
    const isOwner = group.role === 'owner'
    if (!(await modal(isOwner ? '确认解散该群' : '退出后将不再接收该群聊信息'))) return
    const leaving = isOwner ? im.dismissGroup({ groupID }) : im.quitGroup({ groupID })
    await accepted(asReply(leaving).finally(loading()))
    await page.close(pagesToClose())
  })
}
