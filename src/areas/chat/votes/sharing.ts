import { imgUrl } from '@/common/app'
import type { VoteRow } from './api'

export const votePicture = imgUrl('zozive_daz/static/chat/vote.png')

export const shareSubjectOf = ({ id, title }: VoteRow) => ({
  card: { image: votePicture, title, source: 'vote', intro: '投票', id, codeNew: '' },
  wechat: { title, image: votePicture, path: `/pagesChat/groupChat/voteDetail?id=${id}` },
})
