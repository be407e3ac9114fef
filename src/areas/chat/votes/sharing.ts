import { imgUrl } from '@/common/pictures/address'
import { cardPicture } from '@/common/share/outside'
import type { VoteRow } from './api'

export const votePicture = imgUrl('zozive_daz/static/chat/vote.png')

export const shareSubjectOf = ({ id, title }: VoteRow) => ({
  card: { image: votePicture, title, source: 'vote', intro: '投票', id },
  wechat: { title, image: cardPicture(votePicture), path: `/pagesChat/groupChat/voteDetail?id=${id}` },
})
