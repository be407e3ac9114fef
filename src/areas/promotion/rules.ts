import { imgUrl } from '@/common/pictures/address'
import { openPage } from '@/kit/pages'

/** Opens a rule page, by its path on the file CDN. */
export const openRules = (path: string) => openPage('pages/web/web_rule', { url: imgUrl(path) })
