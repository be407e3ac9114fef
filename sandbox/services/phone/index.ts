/*
 * Answers the requests of simulated phones over HTTP and sends messages to their open tabs. `ask`
 * logs a request and tries the cheapest way first: the app's own implementation, an automatic
 * answer, a preset one, and at last a card. A card leaves a `Question` in the table until `answer`
 * is called with its id and the chosen label. Both functions work on the same phone object and log
 * entry, so what an answer changes is there for the next request.
 */
import { Hono } from 'hono'
import type { PermissionName } from '@/kit/device'
import type { Asks, NetworkType } from '@/kit/native'
import type { Connection } from '../../core/sockets'
import { masked, addLogEntry, type LogEntry } from '../../core/log'
import { memory, table } from '../../core/tables'
import { Effect, autoAnswers, simulationOf, type Simulation } from './cards'
import { melody } from '../cdn/melody'
import css from './screen.css?raw'
import screen from './screen.js?raw'
import { Refusal } from '../../core/refuse'

/** A simulated phone. `?phone=2` in the app's URL selects number 2. */
export interface Phone {
  id: string
  network: NetworkType
  platform: 'android' | 'ios'
  statusBar: number
  /** The installed app version; empty means the newest. */
  version: string
  pushId: string
  /** The address at which the phone reaches the sandbox. */
  origin: string
  /** A permission that is empty or missing is still undetermined. */
  permissions: { [name in PermissionName]?: 'granted' | 'deniedAlways' | '' }
  /** Preset answers that skip the card. An empty label shows the card. */
  answers: { [K in keyof Asks]?: { label: string; typed: string } }
}

const phones = table<Phone>('phones')
/**
 * Creates a phone on first use, so any id works. A new phone has a preset for its position, so
 * that request shows no card until the preset is emptied.
 */
export const phoneOf = (id: string) =>
  phones.get(id) ??
  phones.add({
    id,
    network: 'wifi',
    platform: 'android',
    statusBar: 0,
    version: '',
    pushId: `push-${id}`,
    origin: '',
    permissions: {},
    answers: { position: { label: '大理古城', typed: '' } },
  })

/* ---- requests from the app ---- */

/** Requests that need no card: the app's own implementation or `screen.js` handles them. */
const needsNoCard = new Set<keyof Asks>([
  'choose',
  'preview',
  'saveToAlbum',
  'sound',
  'startPlayback',
  'stopPlayback',
  'startRecording',
  'stopRecording',
  'openDocument',
  'keepFile',
  'openKeptFile',
  'removeKeptFile',
  'removeFiles',
  'systemShare',
  'captureScreen',
  'keepScreenOn',
  'floatVideo',
  'lacksOverlayPermission',
  'speak',
  'copy',
  'notify',
  'removeNotices',
  'restart',
])

interface Question {
  id: number
  phone: Phone
  kind: keyof Asks
  fields: any
  /**
   * The entry that `ask` has logged. `answer` fills in its reply later.
   */
  entry: LogEntry
  /** As the card offers them: the codes to scan change meanwhile. */
  answers: Simulation['answers']
}
const questions = table<Question>('questions')

function ask(phone: Phone, kind: keyof Asks, fields: any) {
  // Logged before anything is decided, so a request that nobody answers is on record too. Only the
  // log gets the masked fields; the card and the answers work with the real ones.
  const entry = addLogEntry({
    at: Date.now(),
    kind: 'phone',
    what: kind,
    who: `phone ${phone.id}`,
    sent: masked(fields),
  })
  if (needsNoCard.has(kind)) return { does: 'own' }
  try {
    const autoAnswer = autoAnswers[kind]?.(fields as never, phone)
    // Compared with undefined, because false is a valid answer.
    if (autoAnswer !== undefined) return { answer: (entry.reply = autoAnswer) }
  } catch (error) {
    if (error instanceof Refusal) return { error: (entry.reply = error.msg) }
    throw error
  }
  // `answers` may be a getter that builds a new object on each read. Taking it once keeps the
  // card's buttons and the stored functions the same.
  const { icon, typed, otherApp, answers, card } = simulationOf(kind)
  // Added even when a preset follows, because `answer` takes a stored question and removes it.
  const question = questions.add({ phone, kind, fields, entry, answers })
  const preset = phone.answers[kind]
  // A preset whose label is empty, or isn't among the current answers, falls through to the card.
  if (preset && answers[preset.label]) return answer(question, preset.label, preset.typed)
  return {
    card: {
      id: question.id,
      icon,
      typed,
      otherApp,
      answers: Object.keys(answers),
      ...card(fields as never, phone),
    },
  }
}

function answer(question: Question, label: string, typed: string) {
  const { phone, fields, entry, answers } = question
  // Removed before the answer runs, so a second tap on the card can't pay or share twice, even if
  // the first one failed.
  questions.remove(question)
  entry.reply = [label, typed].filter(Boolean).join(': ')
  try {
    // The label must be one that the card offered. Any other makes this call throw a `TypeError`,
    // which is passed on.
    const given = answers[label]!(fields as never, phone, typed)
    // An effect goes out as `{ does: … }`, the same shape that `ask` returns for requests without
    // a card. An undefined answer vanishes in the JSON, which leaves `{}`.
    return given instanceof Effect ? given : { answer: given }
  } catch (error) {
    if (error instanceof Refusal) return { error: error.msg }
    throw error
  }
}

export const phoneHost = new Hono()
  .get('/sandbox/phone.js', call => {
    const phone = phoneOf(call.req.query('phone') || '1')
    // The braces give the script a block of its own, so its `let` variables don't become globals
    // of the page.
    return call.body(`{ let phone = ${JSON.stringify(phone)}, css = ${JSON.stringify(css)}\n${screen}}`, 200, {
      'content-type': 'text/javascript; charset=utf-8',
      'cache-control': 'no-store',
    })
  })
  .get('/sandbox/phone/melody', call => {
    // Rounds up and stops at 300: 2.3 gives 3, and 1000 gives 300. A missing, zero or unreadable
    // value gives 1.
    const seconds = Math.min(300, Math.ceil(Number(call.req.query('seconds')) || 1))
    return call.body(melody(seconds), 200, { 'content-type': 'audio/wav' })
  })
  .post('/sandbox/phone/ask', async call => {
    const { phone, kind, fields } = await call.req.json()
    // Behind a proxy the request's own URL names the wrong host, so the forwarded origin goes
    // first. It is stored anew with each request, before `ask` needs it for links.
    const origin = call.req.header('x-forwarded-origin') ?? new URL(call.req.url).origin
    return call.json(ask(Object.assign(phoneOf(phone), { origin }), kind, fields))
  })
  .post('/sandbox/phone/answer', async call => {
    const { id, label, typed } = await call.req.json()
    const question = questions.get(id)
    return question ? call.json(answer(question, label, typed)) : call.json({ error: 'The sandbox has restarted' })
  })

/* ---- messages to the phone ---- */

const connections = memory('connections to phones', () => new Map<Connection, string>())
/**
 * A connection belongs to a phone once it has sent a message with the phone's id. Until then
 * `sendToPhone` doesn't reach it.
 */
export const phoneEndpoint = {
  receive: (connection: Connection, { phone }: { phone: string }) => void connections().set(connection, phone),
  closed: (connection: Connection) => void connections().delete(connection),
}
const tabs = (phone: Phone) => [...connections()].filter(([, id]) => id === phone.id).map(([connection]) => connection)
export const tabsOf = (phone: Phone) => tabs(phone).length
/**
 * Every open tab of the phone gets it. Without one it is dropped, not kept for later; `tabsOf`
 * tells beforehand.
 */
export function sendToPhone(phone: Phone, what: { phone: Phone } | { push: { content: string } }) {
  for (const connection of tabs(phone)) connection.send(what)
}
