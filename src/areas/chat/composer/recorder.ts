import { onScopeDispose, reactive, ref } from 'vue'
import { requestPermissions } from '@/common/device/permissions'
import { startRecording, stopRecording, type LocalFile } from '@/kit/device'
import { toast } from '@/kit/dialogs'
import { onHide } from '@/kit/pages'

const shortestHold = 1000
const longestRecording = 300_000

/** One touch of the button. */
interface Hold {
  beganAt: number
  isDown: boolean
  /** Settles when the touch ends. */
  ended: Promise<Ending>
  end(how: Ending): void
}
/** "discard": the finger had slid up. "cancel": the system, the background or a closed page has ended the touch. */
type Ending = 'send' | 'discard' | 'cancel'

function beginHold(): Hold {
  let settle: Hold['end']
  const hold: Hold = {
    beganAt: performance.now(),
    isDown: true,
    ended: new Promise(done => (settle = done)),
    end(how) {
      hold.isDown = false
      settle(how)
    },
  }
  return hold
}

/** Hold to talk: `voiceBegin` when the finger comes down, `voiceEnd` when it leaves. */
export function useRecorder(send: (file: LocalFile, second: number) => unknown) {
  const recording = ref(false)
  /** The finger has slid up: releasing it discards the recording. */
  const willStop = ref(false)
  let current: Hold | undefined
  /** A hold right after another waits until the microphone is free. */
  let microphone: Promise<unknown> = Promise.resolve()

  const voiceEnd = () => current?.end(willStop.value ? 'discard' : 'send')
  const voiceCancel = () => current?.end('cancel')

  async function record(hold: Hold) {
    if ((await requestPermissions('android.permission.RECORD_AUDIO')) !== 'granted') return
    await startRecording()
    const startedAt = performance.now()
    const hasStartedInTime = hold.isDown
    recording.value = hasStartedInTime
    const cap = setTimeout(voiceEnd, longestRecording)
    const how = await hold.ended
    clearTimeout(cap)
    recording.value = false
    const isTooShort = !hasStartedInTime || performance.now() - hold.beganAt < shortestHold
    if (isTooShort && how !== 'cancel') toast('录制时间太短')
    // An empty recording fails to stop; it is discarded anyway.
    if (isTooShort || how !== 'send') return void (await stopRecording().catch(() => {}))
    const recordLength = Math.max(1, Math.floor((performance.now() - startedAt) / 1000))
    send(await stopRecording(), recordLength)
  }

  function voiceBegin() {
    voiceCancel()
    const hold = (current = beginHold())
    willStop.value = false
    microphone = microphone.then(() => record(hold)).catch(() => toast('录音失败，请重试'))
  }

  onHide(voiceCancel)
  onScopeDispose(voiceCancel)
  return reactive({ recording, willStop, voiceBegin, voiceEnd, voiceCancel })
}
