import { imgUrl } from '@/common/pictures/address'
import type { SharedContent } from '@/common/share/content'
import type { Id } from '@/config/request'

const image = imgUrl('zozive_daz/static/meeting/wxShare.png')

export const activityShare = (id: Id, title: string): SharedContent => ({
  card: { image, title, source: 'spread', intro: '地推互助', id },
  wechat: { title, image, path: `/pagesTemplate/template/spread/detailReport?id=${id}` },
})
