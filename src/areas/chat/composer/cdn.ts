import { imgUrl } from '@/common/pictures/address'
import { callHost } from '@/kit/http'

/** A text file of the file CDN; empty when it can't be had. The composer works without each of them. */
export const readCdnFile = (path: string) =>
  callHost(imgUrl(path))
    .then(({ status, text }) => (status === 200 ? text : ''))
    .catch(() => '')
