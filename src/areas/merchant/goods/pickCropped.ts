import { askSource } from '@/common/pictures/source'
import { pickPictures } from '@/common/pictures/upload'

/** Asks for one picture and has it cut to this shape (width ÷ height). Empty if the user turns away. */
export const pickCropped = (crop: number) => pickPictures({ crop }, () => askSource(['拍照', '从本地相册选择']))
