import { watch } from 'vue'
import { usePagedList, type ListReply } from '@/common/data/list'
import { im, type User } from '@/common/im'
import { asReply } from '@/common/im/replies'
import { Unanswered } from '@/config/request'

/** The most profiles asked for in one call. */
const batchSize = 80

const readAccounts = () => asReply(im.getBlacklist())

/** The profiles of everybody on the blacklist, fetched batch after batch whenever the page shows. */
export function useBlacklist() {
  let blacklist: ReturnType<typeof readAccounts>

  async function readBatch(page: number): Promise<ListReply<User>> {
    if (page === 1) blacklist = readAccounts()
    const { data: accounts, ...outcome } = await blacklist
    if (outcome.code !== 200) return { ...outcome, data: null }
    const userIDList = accounts.slice((page - 1) * batchSize, page * batchSize)
    const { data, ...reply } = await asReply(im.getUserProfile({ userIDList }))
    if (reply.code !== 200) throw new Unanswered('refused') // no toast: the rows read so far stay, with a retry below
    return { ...reply, data: { data, last_page: Math.ceil(accounts.length / batchSize) } }
  }

  const list = usePagedList(readBatch, { clearFirst: true, stopsAtEnd: true })
  watch(
    () => list.state,
    state => state === 'idle' && list.more(),
  )
  return list
}
