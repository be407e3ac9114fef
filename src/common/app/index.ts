import { reactive } from 'vue'
import { request } from '@/config/request'
import { settings } from '@/config/settings'
import { copyText, saveToAlbum } from '@/kit/device'
import { loading, toast } from '@/kit/dialogs'
import { phone } from '@/kit/native'
import { requestPermissions } from '../device/permissions'

/** App-wide values. */
export const app = reactive({
  url: settings.api,
  chatPrefix: settings.im.prefix,
  appid: settings.wechatApp,
  platform: phone.platform,
  fileUrl: settings.files,
  statusBarHeight: phone.statusBarHeight,
  /** The initial position of the local shops' draggable button. */
  movableX: innerWidth * (1 - 150 / 750),
  movableY: innerHeight - innerWidth * (150 / 750),
})

/** The full URL of a picture on the CDN. A full URL is returned unchanged. */
export const imgUrl = (path: string) =>
  /https?:\/\/|^(blob:|data:|capacitor:|\/static\/)/.test(path) ? path : settings.files + path

const resized = '?x-oss-process'
/** The URL of a copy resized by the CDN. */
export const shareImg = (url: string, height: number, width: number, mode: string) =>
  `${url}${resized}=image/resize,h_${height},w_${width},m_${mode}`
/** The URL of the original, without the resize parameters. */
export const shareImgCutParams = (url: string) => url.split(resized)[0]!

/* File type checks, by extension without the dot. */
export const isVideo = (extension: string) => /^(mp4|avi|rmvb|wmv|mkv|mov|flv|m4v|f4v)$/i.test(extension)
export const isImage = (extension: string) => /^(png|gif|jpe?g|bmp)$/i.test(extension)

/** A text's length, where a Latin character counts 1 and a Chinese one `wide`. */
export function weightedLength(text: string, wide: number) {
  let length = 0
  for (let at = 0; at < text.length; at++) {
    const code = text.charCodeAt(at)
    length += (code > 0 && code < 127) || (code >= 0xff60 && code <= 0xff9f) ? 1 : wide
  }
  return length
}
/** The length used to limit names. */
export const getBytes = (text: string) => weightedLength(text, 3)

/** Encodes a URL for use in a query. */
export const encode = (text: string) => btoa(encodeURI(text))
/** Empty for input that `encode` didn't produce. */
export function decode(text: string) {
  try {
    return decodeURI(atob(text))
  } catch {
    return ''
  }
}

export async function copy(text: string) {
  try {
    await copyText(text)
    toast('已复制到粘贴板')
  } catch {
    toast('复制失败') // a browser may refuse, above all during a long press
  }
}

/** Saves a picture to the album and toasts the result. */
export async function saveImg(address: string) {
  if ((await requestPermissions('android.permission.WRITE_EXTERNAL_STORAGE')) !== 'granted') return
  const done = loading('下载中')
  try {
    await saveToAlbum(address)
    toast('已保存到相册', { icon: 'success' })
  } catch (error) {
    console.warn(error)
    toast('下载异常，请重新下载')
  } finally {
    done()
  }
}

/** A region's name, looked up among its parent's children; empty if not found. */
export async function getAreaDatas(pid: string | number, id: string | number, level: 1 | 2 | 3) {
  const { data } = await request('cart/getAreaDatas', { pid, level }, { isReturn: 1 })
  return data?.find(region => String(region.id) === String(id))?.name ?? ''
}
