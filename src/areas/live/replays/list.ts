import { usePagedList } from '@/common/data/list'
import { request, type Id } from '@/config/request'
import type { Replay } from './api'

/** A user's replays; without an id, the own ones. */
export const useReplays = (user_id?: Id) =>
  usePagedList<Replay>(page => request('live_new/historyIndex', { user_id, page }), {
    key: replay => replay.history_id,
  })
