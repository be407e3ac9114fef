import { promiseTimeout } from '@vueuse/core'
import { settings } from '@/config/settings'
import { playSound, speakText } from '@/kit/device'
import { callHost } from '@/kit/http'

interface Speech {
  text: string
  /** Reads the text at once, even over another. */
  lineUp?: boolean
  /** The same, but a failure rejects instead of being logged. */
  returnAudio?: boolean
}

/** Reads a text aloud after those that are waiting, unless an option lets it skip the queue. */
export function speak(speech: string | Speech): Promise<unknown> {
  const { text, lineUp, returnAudio }: Speech = typeof speech === 'string' ? { text: speech } : speech
  if (returnAudio) return say(text)
  return lineUp ? say(text).catch(console.warn) : speakAfter(Promise.resolve(), text)
}

let last: Promise<unknown> = Promise.resolve()
/**
 * Queues a text to be read aloud. One that fails or hangs doesn't block the next.
 * The text takes its place in the queue at once, but is read only when `chime` has played.
 */
export function speakAfter(chime: Promise<unknown>, text: string) {
  chime.catch(() => {}) // reported below, when the text's turn comes
  last = last.then(() => Promise.race([chime.then(() => say(text)), promiseTimeout(60_000)])).catch(console.warn)
  return last
}

async function say(text: string) {
  const { token, sound } = settings.speech
  if (!token) return speakText(text)
  const known: Record<string, string> = { token: await fetchSpeechToken(), text }
  await playSound(sound.replace(/\{(token|text)\}/g, (_, name) => encodeURIComponent(known[name]!)))
}

async function fetchSpeechToken(): Promise<string> {
  const { token, id, secret } = settings.speech
  const { status, text } = await callHost(token, {
    method: 'POST',
    body: new URLSearchParams({ grant_type: 'client_credentials', client_id: id, client_secret: secret }),
    timeout: 10_000,
  })
  const { access_token } = JSON.parse(text)
  if (!access_token) throw new Error(`The speech service gave no token (${status})`)
  return access_token
}
