import { onScopeDispose, reactive, ref } from 'vue'
import { requestPermissions } from '@/common/device/permissions'
import { startRecording, stopRecording, type LocalFile } from '@/kit/device'
import { toast } from '@/kit/dialogs'
import { onHide } from '@/kit/pages'

const shortestHold = 1000
const longestRecording = 300_000

/** Hold to talk: `voiceBegin` when the finger comes down, `voiceEnd` when it leaves. */
export function useRecorder(send: (file: LocalFile, second: number) => unknown) {
  const recording = ref(false)
  /** The finger has slid up: releasing it discards the recording. */
  const willStop = ref(false)
  /** Set from the touch until the microphone is free again. */
  let release: ((how: 'released' | 'cancelled' | 'full') => void) | undefined

  async function record(released: Promise<string>, isHeld: () => boolean) {
    const touchTimeBegin = Date.now()
    if ((await requestPermissions('android.permission.RECORD_AUDIO')) !== 'granted') return
    await startRecording()
    const startedAt = Date.now()
    const hasStartedInTime = isHeld()
    recording.value = hasStartedInTime
    const cap = setTimeout(() => release?.('full'), longestRecording)
    const how = await released
    clearTimeout(cap)
    recording.value = false
    const isTooShort = !hasStartedInTime || Date.now() - touchTimeBegin < shortestHold
    if (isTooShort && how === 'released') toast('录制时间太短')
    // An empty recording fails to stop; it is discarded anyway.
    if (isTooShort || willStop.value || how === 'cancelled') return void (await stopRecording().catch(() => {}))
    const second = Math.max(1, Math.floor((Date.now() - startedAt) / 1000))
    send(await stopRecording(), second)
  }

  async function voiceBegin() {
    if (release) return
    let isHeld = true
    const released = new Promise<string>(done => {
      release = how => {
        isHeld = false
        done(how)
      }
    })
    willStop.value = false
    await record(released, () => isHeld).catch(() => toast('录音失败，请重试'))
    release = undefined
  }

  const voiceCancel = () => release?.('cancelled')
  onHide(voiceCancel)
  onScopeDispose(voiceCancel)
  return reactive({ recording, willStop, voiceBegin, voiceEnd: () => release?.('released'), voiceCancel })
}
