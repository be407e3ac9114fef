import type { SharedContent } from '@/common/share/content'
import { cardPicture } from '@/common/share/outside'
import { session } from '@/config/session'
import type { Room } from './room'

/** What `<ContentShare>` sends of a room, once its record has loaded. `cover` replaces the picture of the WeChat card. */
export function roomShare({ liveInfo, liveId }: Room, cover?: string): SharedContent | undefined {
  if (!liveInfo) return undefined
  const { video_image: image, live_intro: title, user, qrcode } = liveInfo
  return {
    card: { image, title, source: 'live', intro: '美好事物，都分享给您', id: liveId },
    wechat: {
      title: `${user.nickname}正在直播`,
      image: cardPicture(cover ?? image),
      path: `/pagesLive/live/play?liveId=${liveId}&source=1&userId=${session.user?.id ?? ''}`,
    },
    qrcode,
  }
}
