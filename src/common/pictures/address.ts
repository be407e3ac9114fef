import { settings } from '@/config/settings'

/** The full URL of a picture on the CDN. A full URL is returned unchanged. */
export const imgUrl = (path: string) =>
  /https?:\/\/|^(blob:|data:|capacitor:|\/static\/)/.test(path) ? path : settings.files + path

const resized = '?x-oss-process'
/** The URL of a copy resized by the CDN. */
export const shareImg = (url: string, height: number, width: number, mode: string) =>
  `${url}${resized}=image/resize,h_${height},w_${width},m_${mode}`
/** The URL of the original, without the resize parameters. */
export const shareImgCutParams = (url: string) => url.split(resized)[0]!
