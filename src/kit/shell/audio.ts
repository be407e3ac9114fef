import type { LocalFile } from '../device'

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

export async function startRecording() {
  const { VoiceRecorder } = await import('capacitor-voice-recorder')
  // A browser asks its user only now; the recorder would refuse to start without that answer.
  await VoiceRecorder.requestAudioRecordingPermission()
  await VoiceRecorder.startRecording()
}

export async function stopRecording(): Promise<LocalFile> {
  const { VoiceRecorder } = await import('capacitor-voice-recorder')
  const { recordDataBase64 = '', mimeType } = (await VoiceRecorder.stopRecording()).value
  const type = mimeType.split(';')[0]!
  const blob = new Blob([Uint8Array.from(atob(recordDataBase64), letter => letter.charCodeAt(0))], { type })
  return { path: URL.createObjectURL(blob), name: `${Date.now()}.${type.split('/')[1]}`, size: blob.size, type }
}
