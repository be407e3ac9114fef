import { chunks } from '@/common/data/chunks'
import { usePagedList } from '@/common/data/list'
import { im } from '@/common/im'
import { asReply } from '@/common/im/replies'

/** The most profiles that one call gives. */
const batchSize = 80

async function readProfiles() {
  const accounts = await im.getBlacklist()
  const batches = chunks(accounts, batchSize).map(userIDList => im.getUserProfile({ userIDList }))
  return (await Promise.all(batches)).flat()
}

/** The profiles of everybody on the blacklist. */
export const useBlacklist = () => usePagedList(() => asReply(readProfiles()), { clearFirst: true })
