import { imgUrl } from '../pictures/address'

/** The address of a user's picture, or of the one that stands for it. */
export const avatarUrl = (avatar: string | undefined) => imgUrl(avatar || '/static/images/demo/demo6.jpg')
