import { imgUrl } from '@/common/app'
import { shareToWechat, type ShareCard } from '@/common/share'
import type { Id } from '@/config/request'

const image = imgUrl('zozive_daz/static/meeting/wxShare.png')

/** What chats and moments inside the app get. */
export const shareCard = (id: Id, title: string): ShareCard => ({
  image,
  title,
  source: 'spread',
  intro: '地推互助',
  id,
  codeNew: '',
})

/** A phone that can't share has told the user so. */
export function sendToWechat(id: Id, title: string) {
  const path = `/pagesTemplate/template/spread/detailReport?id=${id}`
  return shareToWechat({ kind: 'card', to: 'weixin', title, image, path }).catch(() => false)
}
