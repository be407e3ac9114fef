import { settings } from '@/config/settings'
import type { LocalFile } from '@/kit/device'
import { ImUnanswered } from './errors'
import { call } from './connection'
import { localFiles } from './outbox'
import type { Message } from './types'

/** Puts a message's files on the CDN; its payload then names them there. What has arrived isn't sent twice. */
export async function uploadFiles(message: Message) {
  const files = localFiles.get(message) ?? []
  while (files[0]) {
    const { path, type } = files[0]
    const { address, size } = await put(files[0])
    const text = JSON.stringify(message.payload)
    message.payload = JSON.parse(text, (_, value) => (value === path ? address : value))
    if (size && type.startsWith('image/')) setSize(message, size)
    files.shift()
  }
  localFiles.delete(message)
}

async function put({ path, name }: LocalFile) {
  const body = await fetch(path).then(file => file.blob())
  const { path: place, key } = await call('openUpload', { name, size: body.size })
  const address = settings.files + place
  const reply = await fetch(`${address}?key=${key}`, {
    method: 'PUT',
    body,
    signal: AbortSignal.timeout(300_000),
  }).catch(() => undefined)
  if (!reply?.ok) throw new ImUnanswered()
  const size = await createImageBitmap(body).catch(() => undefined)
  return { address, size }
}

/** Who gets the picture keeps its place free before it loads. */
function setSize(message: Message, { width, height }: { width: number; height: number }) {
  if (message.type === 'TIMVideoFileElem')
    message.payload = { ...message.payload, thumbWidth: width, thumbHeight: height }
  if (message.type !== 'TIMImageElem') return
  const [full, middle, small] = message.payload.imageInfoArray
  message.payload = {
    imageInfoArray: [
      { ...full, width, height },
      { ...middle, width, height },
      { ...small, width, height },
    ],
  }
}
