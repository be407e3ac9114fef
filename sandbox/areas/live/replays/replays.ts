/*
 * Finds replays, decides who may see them and shapes them for the pages. A type guard narrows a
 * live to one with a replay, so later code can read `replay` without checking again. Listing skips
 * hidden replays silently, whereas asking for a single one is refused with a reason.
 */
import type { Replay as ReplayRow } from '@/areas/live/replays/api'
import { picture, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { dateTime } from '../../../core/time'
import { anchorOf, lives, rooms, type Live, type Replay } from '../rooms'
import { durationOf } from '../statistics/figures'
import { flag, userView } from '../views'

type Replayable = Live & { replay: Replay }

/**
 * Accepts undefined too, so the result of a failed lookup can be passed in directly.
 */
const hasReplay = (live: Live | undefined): live is Replayable => !!live?.replay
export const newestFirst = (a: Live, b: Live) => b.startedAt - a.startedAt

/** Newest first. Hidden ones only of `owner`. */
export const replays = (owner?: Person) =>
  lives.all
    .filter(hasReplay)
    .filter(live => !live.replay.isHidden || anchorOf(live) === owner)
    .sort(newestFirst)

export function requireReplay(historyId: string, caller: Person | undefined) {
  const live = lives.get(historyId)
  if (!hasReplay(live)) return refuse('回放不存在')
  // A caller who is undefined equals no anchor, so a visitor without an account is refused a
  // hidden replay but can open the others.
  return live.replay.isHidden && anchorOf(live) !== caller ? refuse('该回放已被主播隐藏') : live
}

/**
 * Adds views of the live and of its replay; a live without a replay counts only its own.
 */
export const viewCountOf = ({ views, replay }: Live) => views + (replay?.views ?? 0)

export function summaryView(live: Live, origin: string) {
  // Without a replay, intro and cover come from the room as it is now. An empty cover falls back
  // to the anchor's avatar.
  const { intro, cover } = live.replay ?? rooms.get(live.roomId)!
  return {
    live_id: live.roomId,
    history_id: live.id,
    scope: live.scope,
    video_image: picture(cover || anchorOf(live).avatar, origin),
    video_intro: intro,
    view_count: viewCountOf(live),
    user: userView(anchorOf(live).id, origin),
  }
}

export const replayView = (live: Replayable, origin: string): ReplayRow => ({
  ...summaryView(live, origin),
  start_at: dateTime(live.startedAt),
  duration_text: durationOf(live),
  open_type: flag(live.replay.isHidden),
})
