import { useSaveVideo } from '@/common/media/saveVideo'
import type { ShareCard } from '@/common/share'
import { cardPicture, shareLink, type WechatPlace } from '@/common/share/outside'
import { request } from '@/config/request'
import { shareWithSystem } from '@/kit/device'
import { actionSheet, loading, toast } from '@/kit/dialogs'
import type { ShownVideo } from './video'

/** What a chat or a moment shows of a video. */
export const videoCard = ({ id, title, video_cover_url }: ShownVideo): ShareCard => ({
  image: video_cover_url,
  title,
  source: 'video',
  intro: '短视频',
  id,
  codeNew: '',
})

async function countShare(video: ShownVideo, wasSent: boolean) {
  if (!wasSent) return toast('分享失败')
  video.share++
  await request('video/videoShareNumAdd', { id: video.id }, { isReturn: 1, isLogin: 2 })
}

export async function shareVideoLink(video: ShownVideo, to: WechatPlace | 'qq') {
  const link = {
    title: video.title,
    summary: `来自澄岫视界的@${video.nickname}分享的短视频给你,点击观看`,
    url: video.video_url,
    image: cardPicture(video.video_cover_url),
  }
  await countShare(video, await shareLink(to, link).finally(loading('')))
}

async function sendWithSystem(video: ShownVideo) {
  const text = `来自澄岫视界的@${video.nickname}分享的短视频给你点击链接观看${video.video_url}`
  await countShare(video, await shareWithSystem({ title: video.title, text }).catch(() => false))
}

/** Returns the function that opens the players' share sheet for a video. */
export function useShareMenu() {
  const download = useSaveVideo({ busy: '下载中…', saved: '已保存到手机相册', notSaved: '保存失败' })
  const entries: [text: string, run: (video: ShownVideo) => unknown][] = [
    ['微信', video => shareVideoLink(video, 'weixin')],
    ['QQ', video => shareVideoLink(video, 'qq')],
    ['朋友圈', video => shareVideoLink(video, 'wxpyq')],
    ['保存到手机相册', video => download(video.video_url)],
    ['其他', sendWithSystem],
  ]
  return async (video: ShownVideo) => {
    const choice = await actionSheet(entries.map(([text]) => text))
    if (choice === undefined) toast('分享失败')
    else await entries[choice]![1](video)
  }
}
