/*
 * Builds message elements, each a `type` with its payload. Text, places and custom data come
 * straight from the arguments, while photos and stickers point to a picture by its name. `voice`
 * and `file` first store their bytes with `keepFile` and then use the path it returns. `onCdn`
 * reads the CDN's origin at the time of the call.
 */
import type { Element } from '@/common/im/types'
import { picture } from '../../core/people'
import { keepFile } from '../cdn'
import { film } from '../cdn/films'
import { melody } from '../cdn/melody'
import { cdn } from './accounts'

/* The content of a message of each kind, for seeds and tests. */

export const onCdn = (path: string) => picture(path, cdn().origin)

export const text = (text: string): Element => ({ type: 'TIMTextElem', payload: { text } })

export function photo(emoji: string): Element {
  const address = onCdn(`pic/${emoji}.png`)
  // The size is stated, not measured. The payload holds this same object three times, so a change
  // to one entry would show in the others.
  const rendition = { url: address, imageUrl: address, width: 600, height: 600 }
  return { type: 'TIMImageElem', payload: { imageInfoArray: [rendition, rendition, rendition] } }
}

export function voice(second: number): Element {
  // The path depends on the length alone: two voices of 5 seconds both ask for `im/voice-5.wav`.
  const path = keepFile({ name: 'voice.wav', type: 'audio/wav', bytes: melody(second) }, `im/voice-${second}.wav`)
  return { type: 'TIMSoundElem', payload: { url: onCdn(path), second } }
}

export function video(...recipe: Parameters<typeof film>): Element {
  const { path, cover, width: thumbWidth, height: thumbHeight } = film(...recipe)
  const url = onCdn(path)
  return {
    type: 'TIMVideoFileElem',
    payload: { videoUrl: url, remoteVideoUrl: url, thumbUrl: onCdn(cover), thumbWidth, thumbHeight },
  }
}

export function file(fileName: string, content: string): Element {
  // `fileSize` counts bytes, not characters: "你好" has a length of 2 but a size of 6 in UTF-8.
  const bytes = new TextEncoder().encode(content)
  const path = keepFile({ name: fileName, type: 'text/plain; charset=utf-8', bytes }, `im/${fileName}`)
  return { type: 'TIMFileElem', payload: { fileName, fileUrl: onCdn(path), fileSize: bytes.length } }
}

export const place = (description: string, latitude: number, longitude: number): Element => ({
  type: 'TIMLocationElem',
  payload: { description, latitude, longitude },
})

/** `index` is the id of somebody's own sticker; 0 for one from a pack. */
export const sticker = (emoji: string, index = 0): Element => ({
  type: 'TIMFaceElem',
  payload: { index, data: onCdn(`pic/${emoji}.png?bare`) },
})

/** A text as `extension` goes as it is, so that it can be broken JSON. */
export const custom = (data: string, description: string | number = '', extension: object | string = ''): Element => ({
  type: 'TIMCustomElem',
  payload: {
    data,
    description: String(description),
    extension: typeof extension === 'string' ? extension : JSON.stringify(extension),
  },
})
