import { imgUrl } from '@/common/app'

/** A text file of the file CDN; empty when it can't be had. The composer works without each of them. */
export const readCdnFile = (path: string) =>
  fetch(imgUrl(path))
    .then(reply => (reply.ok ? reply.text() : ''))
    .catch(() => '')
