import { imgUrl } from '@/common/pictures/address'

/** Another user, as the lists of the programmes name them. */
export interface Participant {
  avatar: string
  nickname: string
}

export const avatarOf = (user: Participant | null | undefined, fallback = '/static/demo6.jpg') =>
  imgUrl(user?.avatar || fallback)
