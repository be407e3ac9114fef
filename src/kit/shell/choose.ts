import type { LocalFile, RecordingLimits } from '../device'
import { loading, toast } from '../dialogs'
import { toLocalFile } from '../localFile'
import type { Asks } from '../native'
import { openDarkOverlay } from '../overlay'
import { compress, isReadable } from './compress'
import { ensureFreshTap } from './freshTap'
import { withoutPosition } from './position'

/** A file input opens the phone's album and camera, in a web view too. */
export async function choose({ accept, source, count = 1, crop, compressed, ...limits }: Asks['choose']['send']) {
  // The permission prompt may have taken its time.
  if (!(await ensureFreshTap({ content: '继续选择文件', ok: '选择' }))) return []
  const field = Object.assign(document.createElement('input'), { type: 'file', accept, multiple: count > 1 })
  if (source === 'camera') field.capture = 'environment'
  const chosen = await new Promise<File[]>(done => {
    field.onchange = () => done([...field.files!])
    field.oncancel = () => done([])
    field.click()
  })
  if (chosen.length > count) toast(`最多选择${count}个，已保留前${count}个`)

  const kept: File[] = []
  // Most of what is picked is published.
  for (const file of chosen.slice(0, count)) kept.push(await withoutPosition(file))
  const files: LocalFile[] = []
  const arePictures = accept === 'image/*' && kept.length > 0
  for (const file of arePictures && !crop ? await readablePictures(kept, compressed) : kept) {
    const local = toLocalFile(file, file.name)
    const refusal = source === 'camera' && (await checkLength(local.path, limits))
    if (refusal) toast(refusal)
    else if (crop) files.push(...(await cut(local.path, crop)))
    else files.push(local)
  }
  return files
}

/** One after the other: a decoded photo takes some 50 MB. */
async function readablePictures(files: File[], compressed?: boolean) {
  const endLoading = loading('')
  try {
    const readable: File[] = []
    for (const file of files) {
      const picture = compressed ? await compress(file) : (await isReadable(file)) && file
      if (picture) readable.push(picture)
    }
    // Sent, they would be empty frames: HEIC photos on many phones, and damaged ones.
    const unreadable = files.length - readable.length
    if (unreadable) toast(files.length > 1 ? `${unreadable}张图片无法打开，未添加` : '无法打开这张图片')
    return readable
  } finally {
    endLoading()
  }
}

/** Why a recording is refused. A camera's stop is a little inexact, and an unknown length passes. */
async function checkLength(path: string, { minSeconds, maxSeconds }: RecordingLimits) {
  const seconds = minSeconds || maxSeconds ? await secondsOf(path) : 0
  if (maxSeconds && seconds > maxSeconds + 1) return `视频不能超过${maxSeconds}秒`
  if (minSeconds && seconds && seconds < minSeconds - 0.2) return `视频不能短于${minSeconds}秒`
  return undefined
}

const secondsOf = (path: string) =>
  new Promise<number>(done => {
    const video = Object.assign(document.createElement('video'), { src: path, preload: 'metadata' })
    video.onloadedmetadata = () => done(video.duration)
    video.onerror = () => done(0)
  })

/** Empty if the user cancels the cropper. */
async function cut(path: string, ratio: number): Promise<LocalFile[]> {
  const { default: Cropper } = await import('./Cropper.vue')
  const blob = await openDarkOverlay<Blob>(Cropper, { path, ratio })
  URL.revokeObjectURL(path)
  return blob ? [toLocalFile(blob, `${Date.now()}.jpg`)] : []
}
