import type { LocalFile } from '../device'
import { toLocalFile } from '../localFile'
import { installed } from '../native'

/* ---- playback: one sound at a time ---- */

let endCurrent: (() => void) | undefined
export const stopPlayback = () => endCurrent?.()

export function startPlayback(src: string) {
  stopPlayback()
  return new Promise<void>((done, fail) => {
    const audio = new Audio(src)
    endCurrent = () => {
      done()
      audio.pause()
    }
    audio.onended = () => done()
    audio.onerror = () => fail(new Error(`"${src}" can't be played`))
    audio.play().catch(fail)
  })
}

/* ---- recording ---- */

// An async function can't return the plugin itself: it would be awaited, and takes `then` for one of its methods.
const loadPlugin = () => import('@independo/capacitor-voice-recorder')

function fileOf(data: BlobPart, mimeType: string) {
  const type = mimeType.split(';')[0]!
  return toLocalFile(new Blob([data], { type }), `${Date.now()}.${type.split('/')[1]}`)
}

/** What every phone plays. Left to itself a browser may record WebM, which is silent on an iPhone. */
const commonTypes = ['audio/mp4;codecs=mp4a.40.2', 'audio/mp4']

/** A browser's own recorder: the plugin's stand-in for browsers doesn't choose the type. */
let recorder: MediaRecorder | undefined

export async function startRecording() {
  if (installed) return void (await (await loadPlugin()).VoiceRecorder.startRecording())
  const stream = await navigator.mediaDevices.getUserMedia({ audio: true })
  recorder = new MediaRecorder(stream, { mimeType: commonTypes.find(type => MediaRecorder.isTypeSupported(type)) })
  recorder.start()
}

export async function stopRecording(): Promise<LocalFile> {
  if (installed) {
    const { recordDataBase64 = '', mimeType } = (await (await loadPlugin()).VoiceRecorder.stopRecording()).value
    return fileOf(
      Uint8Array.from(atob(recordDataBase64), letter => letter.charCodeAt(0)),
      mimeType,
    )
  }
  const { stream, mimeType } = recorder!
  const data = await new Promise<Blob>(done => {
    recorder!.ondataavailable = event => done(event.data) // all of it at once
    recorder!.stop()
  })
  for (const track of stream.getTracks()) track.stop()
  return fileOf(data, mimeType)
}
