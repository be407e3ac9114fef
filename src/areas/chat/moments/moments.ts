import { usePagedList, type ListOptions } from '@/common/data/list'
import { toastIfLost } from '@/common/data/lost'
import type { Rereadable } from '@/common/data/reread'
import { useRowSubmit } from '@/common/data/rowSubmit'
import { accepted, request, type PageOf } from '@/config/request'
import { session } from '@/config/session'
import { modal, toast } from '@/kit/dialogs'
import type { MomentRecord } from './api'
import { isMe, readMoment, readMoments, type Moment } from './record'

type Records = Partial<PageOf<MomentRecord>> | null
interface MomentsOptions extends Pick<ListOptions, 'once' | 'stopsAtEnd' | 'pullDown'> {
  /** Left out: the deleted moment's row goes. */
  onDeleted?: () => unknown
}
export type Moments = ReturnType<typeof useMoments>

/** The moment as the host has it now. Undefined if it refuses. */
async function fetchMoment(id: Moment['id']) {
  const { code, data } = await request('chat_moments/show', { id }, { isReturn: 1 })
  return code === 200 && data ? readMoment(data) : undefined
}

function setLiked(moment: Moment, isLiked: boolean) {
  const at = moment.like_list.findIndex(({ user }) => isMe(user))
  const { id = '', nickname = '' } = session.user ?? {}
  moment.is_like = Number(isLiked)
  if (isLiked && at < 0) moment.like_list.push({ user: { id: String(id), nickname } })
  if (!isLiked && at >= 0) moment.like_list.splice(at, 1)
}

/** The moments of a page (the feed, a user's, a single one), with liking and deleting. */
export function useMoments(
  ask: (page: number) => Promise<{ code: number; msg: string; data: Records }>,
  { once, stopsAtEnd, pullDown = false, onDeleted }: MomentsOptions = {},
) {
  const list = usePagedList(
    async page => {
      const { data, ...reply } = await ask(page)
      return { ...reply, data: { ...data, data: readMoments(data?.data) } }
    },
    { once, stopsAtEnd, pullDown },
  )
  /** A reload may have replaced the row while a request was under way. */
  const rowOf = (moment: Moment) => list.rows.find(({ id }) => id === moment.id) ?? moment

  /** The host only flips a like, so after a lost answer a tap on the old label could undo it. */
  const likesOf = (moment: Moment): Rereadable => ({
    get data() {
      return rowOf(moment).like_list
    },
    async load() {
      const now = await fetchMoment(moment.id).catch(toastIfLost)
      if (now) Object.assign(rowOf(moment), { is_like: now.is_like, like_list: now.like_list })
    },
  })

  const doSupport = useRowSubmit(async (moment: Moment) => {
    const wasLiked = moment.is_like
    const isWanted = !wasLiked
    moment.is_like = Number(isWanted)
    try {
      // Liked on another phone, it would lose that like.
      const atHost = await fetchMoment(moment.id)
      if (atHost?.is_like !== Number(isWanted))
        await accepted(request('chat_moments/likeUpdate', { id: moment.id }, { isReturn: 1 }))
      setLiked(rowOf(moment), isWanted)
    } catch (error) {
      rowOf(moment).is_like = wasLiked
      throw error
    }
  }, likesOf)

  const delMoment = useRowSubmit(
    async (moment: Moment) => {
      if (!(await modal({ content: '删除该朋友圈？', subject: moment.content }))) return
      const { code } = await request('chat_moments/delete', { id: moment.id }, { isReturn: 1 })
      if (code !== 200) toast('删除失败', { mask: true })
      else if (onDeleted) await onDeleted()
      else list.drop(moment)
    },
    () => list,
  )

  const getList = (refresh: boolean) => (refresh ? list.reload() : list.more())

  return { list, getList, doSupport, delMoment }
}
