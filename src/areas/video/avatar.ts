import { imgUrl } from '@/common/app'

export const avatarUrl = (avatar: string | undefined) => imgUrl(avatar || '/static/images/demo/demo6.jpg')
