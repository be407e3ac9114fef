import { reactive } from 'vue'
import { imgUrl } from '@/common/pictures/address'
import { accepted, request } from '@/config/request'
import { publish } from '@/kit/events'
import type { Video } from '../api'

export type ShownVideo = ReturnType<typeof readVideo>

/** A row as the players hold it: likes, comments and shares change it in place. */
export const readVideo = (video: Video) =>
  reactive({
    ...video,
    video_url: imgUrl(video.video_url),
    video_cover_url: imgUrl(video.video_cover_url),
    goods_list: video.goods_list ?? [],
    likenum_int: video.likenum_int || 0,
    commentnum: video.commentnum || 0,
    share: video.share || 0,
    showGoods: true,
  })

export async function toggleLike(video: ShownVideo) {
  const likes = !video.is_video_like
  const action = likes ? 'video/likeVideo' : 'video/deleteLikeVideoById'
  await accepted(request(action, { id: video.id }, { isReturn: 1 }))
  showLike(video, likes)
  publish('videoLiked', { id: video.id, isKept: likes })
}
export function showLike(video: ShownVideo, likes: boolean) {
  if (video.is_video_like === likes) return
  video.is_video_like = likes
  video.likenum_int += likes ? 1 : -1
}
