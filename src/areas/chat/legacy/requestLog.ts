/*
 * Pages through two logs of requests, one for friends and one for groups, and deletes entries from
 * them. `logTabs` holds what differs between the two, and `tab` picks the entry that both reading
 * and removing go through.
 */
import { ref } from 'vue'
import { usePagedList } from '@/common/data/list'
import { useSubmit } from '@/common/data/submit'
import { accepted, request } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import type { LoggedRequest } from './api'

const limit = 15

/** The host sends the groups' rows without page numbers: a page that isn't full is the last. */
async function readGroupRequests(page: number) {
  const reply = await request('chat_group/applyChatGroupLog', { limit, page })
  // With `limit` at 15, a full page 2 gives `last_page` 3, while 9 rows give 2. When the last page
  // happens to be full, one more page is promised and turns out empty.
  return { ...reply, data: { data: reply.data, last_page: reply.data?.length === limit ? page + 1 : page } }
}

export const logTabs = {
  user: {
    title: '用户',
    read: (page: number) => request('chat_user/applylist', { limit, page }),
    remove: 'chat_user/delUserApply',
    describe: () => '申请添加你为好友',
  },
  group: {
    title: '群聊',
    read: readGroupRequests,
    remove: 'chat_group/delUnionApply',
    describe: ({ name = '' }: LoggedRequest) => `申请加入${name}`,
  },
} as const

export const statusTexts = ['等待通过', '已同意', '已拒绝', '已过期']

/** The older log of friend requests and of requests to join the user's groups. */
export function useRequestLog() {
  const tab = ref<keyof typeof logTabs>('user')

  async function read(page: number) {
    const reply = await logTabs[tab.value].read(page).finally(loading())
    // An empty first page gets no toast; only reading on past the end does.
    if (page > 1 && reply.code === 200 && !reply.data?.data?.length) toast('没有更多了')
    return reply
  }
  const list = usePagedList<LoggedRequest>(read, { of: tab, silent: true })

  const { submit: remove } = useSubmit(
    async ({ id }: LoggedRequest) => {
      await accepted(request(logTabs[tab.value].remove, { id }, { isReturn: 1 }))
      await list.reload()
    },
    { reread: list },
  )
  return { tab, list, remove }
}
