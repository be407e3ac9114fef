/*
 * Loads a replay's record and copies its counts and follow state into refs of their own, which can
 * then change without another load. The record's arrival sets off the rest: the view request goes
 * out, and a replay without recordings ends in a notice and a closed page. Likes and follows
 * change their refs only after their requests succeed.
 */
import { reactive, ref, watch } from 'vue'
import { useDelay } from '@/common/app/timers'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { useNotice } from '@/common/navigation/notice'
import { addFocus, cancelFocus } from '@/common/people/follow'
import { useUserCard } from '@/common/people/userCard'
import { cardPicture } from '@/common/share/outside'
import { request, type Id } from '@/config/request'
import { isRepeatedTap } from '@/kit/doubleTap'
import { usePage } from '@/kit/pages'
import { recordWith } from '@/kit/shape'
import type { ReplayRecord } from './api'

/** A replay's record, with its counts, its likes and the following of its anchor. */
export function useReplay(history_id: Id) {
  const page = usePage()
  const notice = useNotice()
  const delay = useDelay()
  const record = useRecord(() => request('live_new/historyShow', { history_id }), {
    once: true,
    shape: recordWith({ user: recordWith() }),
  })
  const likeCount = ref(0)
  const viewCount = ref(0)
  const isFollowed = ref(false)
  const card = useUserCard(({ is_follow }) => (isFollowed.value = !!is_follow))

  // Replaces the record's view count with the one in the reply; on any other code the record's
  // count stays.
  async function updateCount({ live_id }: ReplayRecord) {
    const { code, data } = await request('live_new/view', { live_id, history_id }, { isReturn: 1 })
    if (code === 200 && data) viewCount.value = data.view_count
  }

  watch(
    () => record.data,
    async replay => {
      if (!replay) return
      likeCount.value = replay.like_count
      viewCount.value = replay.view_count
      isFollowed.value = !!replay.is_follow
      void updateCount(replay)
      // A missing, null or empty list goes on to the notice, and the page closes once that has
      // resolved.
      if (replay.video_url?.length) return
      await notice({ title: '提示', content: '暂无回放' })
      await page.close()
    },
  )

  let likeClickFlag = true
  // Taps during the 150 ms before the request are dropped, not queued: taps at 0, 60 and 120 ms
  // send at most one like. The flag reopens before the reply, so a slow host doesn't block the
  // next tap.
  function toggleLikeLive({ live_id }: ReplayRecord) {
    if (!likeClickFlag || isRepeatedTap()) return
    likeClickFlag = false
    delay(150, async () => {
      likeClickFlag = true
      // The client drops a repeat within 300 ms, which limits how fast likes count.
      const { code } = await request('live_new/like', { live_id, history_id })
      if (code === 200) likeCount.value++
    })
  }

  const { submit: focus } = useSubmit(async ({ user }: ReplayRecord) => {
    // Taken before the request, so the result matches the call made even if the card writes the
    // flag meanwhile.
    const wasFollowed = isFollowed.value
    if (!(await (wasFollowed ? cancelFocus(user.id) : addFocus(user.id)))) return
    isFollowed.value = !wasFollowed
    await card.userMsg(user.id)
  })

  return reactive({ record, likeCount, viewCount, isFollowed, card, toggleLikeLive, focus })
}

/** What `<ContentShare>` sends of a replay. */
export const replayShare = ({ history_id: id, video_image: image, video_intro: title, user }: ReplayRecord) => ({
  card: { image, title, source: 'history', intro: '美好事物，都分享给您', id },
  wechat: {
    title: `${user.nickname}的直播回放`,
    image: cardPicture(image),
    path: `/pagesLive/live/playVideo?id=${id}&source=1`,
  },
})
