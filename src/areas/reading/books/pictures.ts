import { imgUrl } from '@/common/pictures/address'

/** A picture of the reading pages on the file CDN. */
export const bookPicture = (file: string) => imgUrl(`zozive_daz/static/book/${file}`)
