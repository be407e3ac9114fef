import { reactive } from 'vue'
import { request } from '@/config/request'
import { settings } from '@/config/settings'
import { copyText, saveToAlbum } from '@/kit/device'
import { loading, toast } from '@/kit/dialogs'
import { phone } from '@/kit/native'
import { fontPercent } from '@/kit/screen'
import { requestPermissions } from '../device/permissions'

/** What the whole app looks at. */
export const app = reactive({
  url: settings.api,
  chatPrefix: settings.im.prefix,
  appid: settings.wechatApp,
  platform: phone.platform,
  fileUrl: settings.files,
  fontPercent,
  statusBarHeight: phone.statusBarHeight,
  /** Where the draggable button of the local shops starts. */
  movableX: innerWidth * (1 - 150 / 750),
  movableY: innerHeight - innerWidth * (150 / 750),
})

/** The full address of a picture on the file CDN; a full one stays. */
export const imgUrl = (path: string) =>
  /https?:\/\/|^(blob:|data:|\/static\/)/.test(path) ? path : settings.files + path

const resized = '?x-oss-process'
/** The address of a copy in another size, which the file CDN makes. */
export const shareImg = (url: string, height: number, width: number, mode: string) =>
  `${url}${resized}=image/resize,h_${height},w_${width},m_${mode}`
/** The address of the original. */
export const shareImgCutParams = (url: string) => url.split(resized)[0]!

/* What a file is, by its ending without the dot. */
export const isVideo = (ending: string) => /^(mp4|avi|rmvb|wmv|mkv|mov|flv|m4v|f4v)$/i.test(ending)
export const isImage = (ending: string) => /^(png|gif|jpe?g|bmp)$/i.test(ending)

/** The length that names are limited by: a Latin letter counts 1, a Chinese one 3. */
export function getBytes(text: string) {
  let length = 0
  for (let at = 0; at < text.length; at++) {
    const code = text.charCodeAt(at)
    length += (code > 0 && code < 127) || (code >= 0xff60 && code <= 0xff9f) ? 1 : 3
  }
  return length
}

/** For an address that travels in another's query. */
export const encode = (text: string) => btoa(encodeURI(text))
/** Empty for what `encode` didn't make. */
export function decode(text: string) {
  try {
    return decodeURI(atob(text))
  } catch {
    return ''
  }
}

export async function copy(text: string) {
  await copyText(text)
  toast('已复制到粘贴板')
}

/** Saves a picture to the album, and tells how it went. */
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

/** The name of a region, found among those under its parent; empty when it isn't there. */
export async function getAreaDatas(pid: string | number, id: string | number, level: 1 | 2 | 3) {
  const { data } = await request('cart/getAreaDatas', { pid, level }, { isReturn: 1 })
  return data?.find(region => String(region.id) === String(id))?.name ?? ''
}
