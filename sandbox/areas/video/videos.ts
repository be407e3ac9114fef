/*
 * Stores videos and their likes, decides who may see a video and shapes it for the client. The
 * other modules of this area fetch single videos through `requireVideo`, which refuses what
 * `isVisible` denies. Likes come from two sources that `videoView` adds up: rows in `likes` and
 * the fixed number kept on the video.
 */
import type { Video, VideoGoods } from '@/areas/video/api'
import { yuan } from '../../core/money'
import { people, picture, type Person } from '../../core/people'
import { refuse } from '../../core/refuse'
import { table } from '../../core/tables'
import { cheapest, goods, type Goods } from '../mall/goods'
import { seedVideos } from './seed'

export interface StoredVideo {
  id: number
  authorId: number
  title: string
  address: string
  /** The film and its cover, as CDN paths or full URLs. */
  path: string
  cover: string
  /**
   * Goods that no longer exist are left out when the video is shown.
   */
  goodsIds: number[]
  /**
   * Seen by its author alone.
   */
  isPrivate: boolean
  /** Likes by people who have no account in the sandbox. */
  otherLikes: number
  shares: number
  at: number
}

/** Oldest first. */
export const videos = table<StoredVideo>('videos', seedVideos)

/** Oldest first. User 1 likes more than a page of videos. */
export const likes = table<{ id: number; userId: number; videoId: number }>('video likes', () => {
  // Takes public videos whose id is a multiple of `step`: 3, 6, 9 and so on for user 1, without
  // the private 57, which makes 23 likes; 17, 34, 51 and 68 for user 4.
  const every = (step: number, userId: number) =>
    seedVideos()
      .filter(({ id, isPrivate }) => !isPrivate && id % step === 0)
      .map(({ id }) => ({ userId, videoId: id }))
  // Numbered after joining, so that the two users' likes don't share ids.
  return [...every(3, 1), ...every(17, 4)].map((like, at) => ({ id: at + 1, ...like }))
})
/**
 * Ids from a call are text, hence the conversion. Without a user nothing matches, as each row has
 * one.
 */
export const likeOf = (userId: number | undefined, videoId: string | number) =>
  likes.find(like => like.userId === userId && like.videoId === Number(videoId))

/**
 * Takes an absent video too, so the result of a lookup can be passed straight in, and narrows its
 * type.
 */
export const isVisible = (video: StoredVideo | undefined, viewer: Person | undefined): video is StoredVideo =>
  !!video && (!video.isPrivate || video.authorId === viewer?.id)

/**
 * A private video is refused with the same words as a missing one, so its existence isn't told.
 */
export function requireVideo(id: string | number, viewer: Person | undefined) {
  const video = videos.get(id)
  return isVisible(video, viewer) ? video : refuse('视频不存在或已删除')
}

function goodsView(one: Goods, origin: string): VideoGoods {
  // With a `price` of 3000 it goes out as the member price beside `fullPrice`; with 2999 it is the
  // only price and the member field is empty.
  const { price, fullPrice } = cheapest(one)
  // Cheap goods are shown without a member price.
  const hasMemberPrice = price >= 3000
  return {
    g_id: one.id,
    gd_main_figure: picture(one.pictures[0]!, origin),
    g_title: one.title,
    g_virtual_sales: one.sold,
    g_member_discount: hasMemberPrice ? yuan(price) : '',
    g_price: yuan(hasMemberPrice ? fullPrice : price),
  }
}

/**
 * Leaves out `commentnum`, which `rowOf` in the watching module adds: the comments module imports
 * this one, so counting here would make the imports circular.
 */
export function videoView(video: StoredVideo, viewer: Person | undefined, origin: string): Omit<Video, 'commentnum'> {
  const author = people.get(video.authorId)!
  return {
    id: video.id,
    user_id: author.id,
    nickname: author.nickname,
    avatar: picture(author.avatar, origin),
    title: video.title,
    address: video.address,
    video_url: picture(video.path, origin),
    video_cover_url: picture(video.cover, origin),
    goods_list: video.goodsIds.flatMap(id => goods.get(id) ?? []).map(one => goodsView(one, origin)),
    is_video_like: !!likeOf(viewer?.id, video.id),
    likenum_int: video.otherLikes + likes.filter(({ videoId }) => videoId === video.id).length,
    share: video.shares,
  }
}
