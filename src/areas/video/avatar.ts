import { imgUrl } from '@/common/pictures/address'

export const avatarUrl = (avatar: string | undefined) => imgUrl(avatar || '/static/images/demo/demo6.jpg')
