import { watch } from 'vue'
import { usePagedList } from '@/common/data/list'
import { im, type User } from '@/common/im'
import { asReply } from '@/common/im/replies'
import { accepted } from '@/config/request'

/** The most profiles asked for in one call. */
const batchSize = 80

/** The profiles of everybody on the blacklist, fetched batch after batch whenever the page shows. */
export function useBlacklist() {
  let accounts: string[] = []

  async function readBatch(page: number) {
    if (page === 1) accounts = await accepted(asReply(im.getBlacklist()))
    const userIDList = accounts.slice((page - 1) * batchSize, page * batchSize)
    const reply = await asReply(im.getUserProfile({ userIDList }))
    return { ...reply, data: { data: reply.data, last_page: Math.ceil(accounts.length / batchSize) } }
  }

  const list = usePagedList<User>(readBatch, { clearFirst: true, silent: true, stopsAtEnd: true })
  watch(
    () => list.state,
    state => state === 'idle' && list.more(),
  )
  return list
}
