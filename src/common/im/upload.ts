import { uploadTimeout } from '@/config/request'
import { session } from '@/config/session'
import { settings } from '@/config/settings'
import { awakeWhile } from '@/kit/awake'
import type { LocalFile } from '@/kit/device'
import { blobOf } from '@/kit/localFile'
import { fitWithin } from '@/kit/scalePicture'
import { makeThumbnail, thumbnailSide } from '../media/thumbnail'
import { call } from './connection'
import { ImUnanswered } from './errors'
import { localFiles } from './outbox'
import type { Message } from './types'

const measured = new WeakSet<Message>()
/** One picture after the other: a decoded photo takes 50 to 200 MB, and nine at once would end the app. */
let measuring: Promise<unknown> = Promise.resolve()

async function measureOnce(message: Message, files: LocalFile[]) {
  if (measured.has(message)) return
  const mine = measuring.then(() => measure(message, files))
  measuring = mine.catch(() => {})
  await mine
  measured.add(message)
}

/** Uploads a message's files and puts their CDN URLs into its payload. A retry skips those already uploaded. */
async function uploadFiles(message: Message, files: LocalFile[], mayGoOn: () => void) {
  while (files[0]) {
    const { path } = files[0]
    const address = await put(files[0])
    message.payload = JSON.parse(JSON.stringify(message.payload), (_, value) => (value === path ? address : value))
    files.shift()
    mayGoOn()
  }
  localFiles.delete(message)
}

/** By type: settles once the newest message with files has gone out or failed. */
const turns = new Map<string, Promise<unknown>>()

/**
 * Uploads the message's files, if it has any, and then calls `deliver`. Pictures go one after the other, in the order in
 * which they were picked, and so does each other type: nine photos side by side share a slow line until all of them run
 * out of time. Rejects if the login has ended meanwhile: whatever follows would be sent in the name of the next user.
 */
export async function afterUpload<T>(message: Message, deliver: () => Promise<T>): Promise<T> {
  const files = localFiles.get(message)
  if (!files) return deliver()
  const sender = session.user?.id
  function mayGoOn() {
    if (session.user?.id !== sender) throw new ImUnanswered()
  }
  const earlier = turns.get(message.type)
  async function takeTurn() {
    await measureOnce(message, files!)
    await earlier
    mayGoOn()
    await uploadFiles(message, files!, mayGoOn)
    return { receipt: deliver() } // the next message doesn't wait for this receipt
  }
  const turn = takeTurn()
  turns.set(
    message.type,
    Promise.allSettled([earlier, turn]).then(() => {}),
  )
  return (await turn).receipt
}

async function tryUpload({ name }: LocalFile, body: Blob) {
  const { path, key } = await call('openUpload', { name, size: body.size })
  const address = settings.files + path
  const signal = AbortSignal.timeout(uploadTimeout(body.size))
  const sending = fetch(`${address}?key=${key}`, { method: 'PUT', body, signal })
  const reply = await awakeWhile(sending).catch(() => undefined)
  return reply?.ok ? address : undefined
}

async function put(file: LocalFile) {
  const body = await blobOf(file)
  // The line may have dropped for a moment. The second try waits for it, as the call for a text does.
  const address = (await tryUpload(file, body)) ?? (await tryUpload(file, body))
  if (!address) throw new ImUnanswered()
  return address
}

/** Undefined for a picture that this phone can't decode: it is sent as it is. */
async function decode(file: LocalFile) {
  try {
    return await createImageBitmap(await blobOf(file))
  } catch {
    return undefined
  }
}

/** The width that a bubble needs for a sharp picture. */
const bubbleWidth = 360

/** The small copy that bubbles draw. Of a long screenshot it holds only the top: a bubble shows no more. */
async function bubbleCopy(picture: ImageBitmap) {
  const { width, height } = picture
  const shown = { width, height: Math.min(height, 2 * width) }
  const side = Math.max(thumbnailSide, (bubbleWidth * shown.height) / width)
  const top = shown.height < height ? await createImageBitmap(picture, 0, 0, width, shown.height) : picture
  const file = await makeThumbnail(top, shown, side)
  return file && { file, size: fitWithin(shown, side) }
}

/** Notes the picture's size, so that its bubble has its place before it loads, and adds the small copy that bubbles draw. */
async function measure(message: Message, files: LocalFile[]) {
  const picture = message.type === 'TIMImageElem' ? files[0] : message.type === 'TIMVideoFileElem' && files[1]
  const bitmap = picture && (await decode(picture))
  if (!picture || !bitmap) return
  const size = { width: bitmap.width, height: bitmap.height }
  if (message.type === 'TIMVideoFileElem')
    message.payload = { ...message.payload, thumbWidth: size.width, thumbHeight: size.height }
  if (message.type === 'TIMImageElem') {
    const full = { ...message.payload.imageInfoArray[0], ...size }
    // A still copy would stop a GIF.
    const needsCopy = Math.max(size.width, size.height) > thumbnailSide && picture.type !== 'image/gif'
    const copy = needsCopy && (await bubbleCopy(bitmap))
    if (copy) files.push(copy.file)
    const small = copy ? { url: copy.file.path, imageUrl: copy.file.path, ...copy.size } : full
    message.payload = { imageInfoArray: [full, full, small] }
  }
  bitmap.close()
}
