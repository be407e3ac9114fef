/*
 * Defines how each request of the app can be answered in place of a real phone. `autoAnswers`
 * comes first and may settle a request at once; otherwise `simulationOf` supplies a card and its
 * answers, falling back to a generic one. An answer function may also change the phone's
 * permissions, pay a bill or note a share code before it returns, and later requests build on
 * that. Both tables and `scannableCodes` are open objects, so other modules can extend them by
 * assignment.
 */
import type { PermissionName, WechatShare } from '@/kit/device'
import type { Answer, Asks, Send } from '@/kit/native'
import type { Phone } from '.'
import { payBill, readOrderString } from '../../core/money'
import { refuse } from '../../core/refuse'
import { memory } from '../../core/tables'
import { landmarks } from '../map/places'

/**
 * An outcome other than an answer: never reply ("silence"), use the app's own implementation ("own") or restart the
 * app.
 */
export class Effect {
  constructor(readonly does: 'silence' | 'own' | 'reload') {}
}
/**
 * A function, so that it can stand directly as an answer as well as be called after a side effect.
 */
const silence = () => new Effect('silence')

export interface Card {
  title: string
  /** The details of the request. */
  lines?: (string | undefined)[]
  image?: string
}
/** Simulates a function that browsers lack: a card shows the request, and the tester picks the answer. */
export interface Simulation<K extends keyof Asks = keyof Asks> {
  /** An emoji's name. */
  icon: string
  /**
   * Only builds what is shown. It doesn't run when a preset answers the request, so side effects
   * belong in `answers`.
   */
  card(fields: Send<Asks[K]>, phone: Phone): Card
  /** Answers by button label. The back key picks the last one. */
  answers: Record<string, (fields: Send<Asks[K]>, phone: Phone, typed: string) => Answer<Asks[K]> | Effect>
  /** The placeholder of the card's text field, if it has one. */
  typed?: string
  /**
   * Another app covers ours meanwhile. With "and the app goes on", the request resolves without waiting for the return.
   */
  otherApp?: true | 'and the app goes on'
}

/**
 * One button per landmark, labelled with its name. The answer is the shared landmark object
 * itself, so changing it would move the landmark for the map too.
 */
const toPlaces = Object.fromEntries(Object.values(landmarks).map(place => [place.name, () => place]))
const position = (typed: string) => {
  // Accepts a Latin or a Chinese comma or plain spaces between the numbers. With "25.6" alone the
  // longitude falls back to NaN.
  const [latitude = NaN, longitude = NaN] = typed.split(/[,，\s]+/).map(Number)
  // Comparisons with NaN are false, so a missing or unreadable number is refused by the same test
  // as one out of range.
  return Math.abs(latitude) <= 90 && Math.abs(longitude) <= 180
    ? { latitude, longitude }
    : refuse('Type it as "25.6, 100.2"')
}
const short = (name: PermissionName) => name.replace('android.permission.', '')
const providers = { wxpay: 'WeChat Pay', alipay: 'Alipay' }

/** Formats fields as "name: value" lines. */
const describeFields = (fields: object) =>
  Object.entries(fields).map(([name, value]) => `${name}: ${typeof value === 'string' ? value : JSON.stringify(value)}`)

/** Answers given without asking the tester: undefined shows the card, a refusal fails. Areas may add their own at import. */
export const autoAnswers: {
  [K in keyof Asks]?: (fields: Send<Asks[K]>, phone: Phone) => Answer<Asks[K]> | undefined
} = {
  // Never undefined, so this request never shows a card: "granted" gives "authorized",
  // "deniedAlways" gives "denied", and an empty or missing state "undetermined".
  permissionState({ name }, { permissions: { [name]: state } }) {
    return state === 'granted' ? 'authorized' : state ? 'denied' : 'undetermined'
  },
  // An empty state must become undefined here, or `ask` would take the empty string for the answer
  // and never show the card.
  permission: ({ name }, { permissions }) => permissions[name] || undefined,
  pushId: (_, phone) => phone.pushId,
  // False counts as an answer, since `ask` tests for undefined only.
  lacksContacts: () => false,
}

/**
 * The text is made when the button is pressed, because a link needs the origin of the phone that
 * scans it.
 */
export interface ScannableCode {
  label: string
  text(origin: string): string
}
/** The codes that the scanner's card offers as buttons, by area. Each area lists a few, the newest first. */
export const scannableCodes = new Map<string, () => ScannableCode[]>()

/** The share codes of the cards that went to WeChat. Another phone follows one by scanning its link. */
const sentShareCodes = memory('share codes sent to WeChat', () => new Set<string>())
function noteSentCard({ path }: WechatShare) {
  // "pages/a?codeNew=X7" gives "X7". Without a path or without that marker the result is
  // undefined, and nothing is noted.
  const code = path?.split('?codeNew=')[1]
  if (code) sentShareCodes().add(code)
}
// A set keeps the order of first insertion, so the reversed list starts with the newest code. One
// that is sent again keeps its old place.
scannableCodes.set('invitations', () =>
  [...sentShareCodes()]
    .toReversed()
    .map(code => ({ label: `Invitation ${code}`, text: origin => `${origin}/web/outside?code=${code}` })),
)

/** Areas may add their own: `simulations.beep = { … }`. */
export const simulations: { [K in keyof Asks]?: Simulation<K> } = {
  permission: {
    icon: 'locked',
    card: ({ name }) => ({ title: 'May 澄岫视界 use this?', lines: [short(name)] }),
    answers: {
      // The assignment is also the answer. Once it is stored, `autoAnswers.permission` replies to
      // the next request for this name without a card.
      Allow: ({ name }, phone) => (phone.permissions[name] = 'granted'),
      'Refuse for good': ({ name }, phone) => (phone.permissions[name] = 'deniedAlways'),
      // Stores nothing, so the permission stays undetermined and the next request asks again.
      Refuse: () => 'denied',
    },
  },
  openSettings: {
    icon: 'gear',
    card: (_, { permissions }) => ({
      title: "Settings: 澄岫视界's permissions",
      lines: Object.entries(permissions).map(
        ([name, state]) => state && `${short(name as PermissionName)}: ${state === 'granted' ? 'allowed' : 'refused'}`,
      ),
    }),
    answers: {
      'Allow them all': (_, { permissions }) => {
        // Reaches only the permissions that the phone has an entry for. Others stay undetermined.
        for (const name of Object.keys(permissions)) permissions[name as PermissionName] = 'granted'
      },
      Back: () => {},
    },
    otherApp: 'and the app goes on',
  },
  pay: {
    icon: 'credit-card',
    card: ({ provider, order }) => ({
      title: `Payment window: ¥${readOrderString(order).get('amount')}`,
      lines: [providers[provider], order],
    }),
    answers: {
      // The comma runs `payBill` first and answers with what follows it. If `payBill` throws a
      // `Refusal`, `answer` reports an error in place of "paid". The variants below separate the
      // payment from what the app hears of it.
      Paid: ({ order }) => (payBill(order), 'paid'),
      'Paid, and the host hears of it ten seconds later': ({ order }) => (setTimeout(payBill, 10_000, order), 'paid'),
      Failed: () => 'failed',
      'Paid, but the app hears nothing': ({ order }) => (payBill(order), silence()),
      'Paid, but the app hears "cancelled"': ({ order }) => (payBill(order), 'cancelled'),
      'No answer': silence,
      // Has to stay last, since the back key picks the last answer.
      Cancelled: () => 'cancelled',
    },
    otherApp: true,
  },
  wechatLogin: {
    icon: 'speech-balloon',
    card: () => ({ title: 'Log in with WeChat as …' }),
    answers: {
      '山有木兮, bound to 13800000001': () => ({ code: 'bound' }),
      'Somebody who is not bound yet': () => ({ code: 'unbound' }),
      Failed: () => refuse('WeChat failed'),
      // Resolves with undefined, whereas "Failed" above makes the request fail: the app can tell
      // the two apart.
      Refused: () => undefined,
    },
    otherApp: true,
  },
  wechatShare: {
    icon: 'speech-balloon',
    // Fields without a place of their own on the card, such as `path`, end up in `more` and are
    // listed by name.
    card: ({ kind, to, title, summary, image, ...more }) => ({
      title: `WeChat got: ${{ card: 'a mini-program card', image: 'a picture', link: 'a link' }[kind]}`,
      lines: [to === 'weixin' ? 'for a chat' : 'for the moments', title, summary, ...describeFields(more)],
      image,
    }),
    answers: { Sent: share => (noteSentCard(share), true), Cancelled: () => false },
    otherApp: true,
  },
  qqShare: {
    icon: 'penguin',
    card: ({ image, title, summary, url }) => ({
      title: `QQ got: ${url ? 'a link' : 'a picture'}`,
      lines: [title, summary, url],
      image,
    }),
    answers: { Sent: () => true, Cancelled: () => false },
    otherApp: true,
  },
  openMiniProgram: {
    icon: 'speech-balloon',
    card: ({ id, path, preview, entry }) => ({
      title: `WeChat opens a mini program${preview ? ' (preview build)' : ''}`,
      lines: [id, path, entry && `entry type: ${entry}`],
    }),
    answers: { Back: () => {} },
    otherApp: 'and the app goes on',
  },
  launchApp: {
    icon: 'mobile-phone-with-arrow',
    card: ({ packageName }) => ({ title: 'Start another app', lines: [packageName] }),
    answers: { Opened: () => true, 'Not installed': () => false },
  },
  faceCheck: {
    icon: 'slightly-smiling-face',
    card: ({ liveActionArray }) => ({ title: 'Face check', lines: [liveActionArray.join(', ')] }),
    answers: {
      // The status carries its own double quotes inside the string, as JSON text would. The images
      // are Base64 of short texts, not real pictures.
      Passed: () => ({
        FaceStatusEnum: '"OK"',
        base64ImageMap: { best: btoa('first face'), next: btoa('second face') },
      }),
      Failed: () => ({ FaceStatusEnum: '"Timeout"' }),
      Left: () => undefined,
    },
  },
  scan: {
    icon: 'camera',
    card: () => ({ title: 'The scanner sees …' }),
    typed: "The code's text",
    // A getter, because the codes change while the sandbox runs: each read builds a new list.
    // `ask` therefore reads it once and keeps the result with the question. Codes with the same
    // label share one button, which gives the later one's text. "Cancelled" follows the codes to
    // stay the back key's answer.
    get answers(): Simulation<'scan'>['answers'] {
      const codes = [...scannableCodes.values()].flatMap(list => list())
      return {
        'This text': (_fields, _phone, typed) => typed || undefined,
        'Use the real camera': () => new Effect('own'),
        ...Object.fromEntries(codes.map(({ label, text }) => [label, (_: unknown, { origin }: Phone) => text(origin)])),
        Cancelled: () => undefined,
      }
    },
  },
  position: {
    icon: 'round-pushpin',
    card: () => ({ title: 'Where is this phone?' }),
    typed: 'Latitude, longitude',
    answers: {
      ...toPlaces,
      'As typed': (_fields, _phone, typed) => position(typed),
      'No signal': () => refuse('No signal'),
    },
  },
  choosePlace: {
    icon: 'world-map',
    card: ({ near }) => ({
      title: 'Choose a place on the map',
      lines: [near && `near ${near.name ?? `${near.latitude}, ${near.longitude}`}`],
    }),
    answers: { "Use the app's own map": () => new Effect('own'), ...toPlaces, Cancelled: () => undefined },
  },
  showPlace: {
    icon: 'world-map',
    card: ({ name, address, latitude, longitude }) => ({
      title: `Map: ${name ?? 'a place'}`,
      lines: [address, `${latitude}, ${longitude}`],
    }),
    answers: { Back: () => {} },
    otherApp: 'and the app goes on',
  },
  call: {
    icon: 'telephone-receiver',
    card: ({ number }) => ({ title: `Calling ${number}` }),
    answers: { 'Hang up': () => {} },
    otherApp: 'and the app goes on',
  },
  sms: {
    icon: 'envelope',
    card: ({ numbers, text }) => ({ title: `SMS to ${numbers.join(', ')}`, lines: [text] }),
    answers: { Back: () => {} },
    otherApp: 'and the app goes on',
  },
  quit: {
    icon: 'waving-hand',
    // With a single answer, the back key reopens the app as well.
    card: () => ({ title: 'The app was closed' }),
    answers: { 'Open it again': () => new Effect('reload') },
  },
}

/** The generic card for a request that has no simulation of its own. */
const genericSimulation = (kind: string): Simulation => ({
  icon: 'mobile-phone',
  card: fields => ({ title: `The phone is asked: ${kind}`, lines: describeFields(fields) }),
  typed: 'An answer, as JSON',
  answers: {
    // The casts are needed because the kind isn't known here, so no answer type fits. The tester
    // has to pick one that the app can use.
    Yes: () => true as never,
    'As typed': (_fields, _phone, typed) => fromJson(typed) as never,
    'It fails': () => refuse('The phone failed'),
    No: () => undefined as never,
  },
})
/**
 * What isn't JSON counts as plain text: `true` gives a boolean and `12` a number, but `hello`
 * stays a string. To answer with the string "12", type it with its quotes.
 */
const fromJson = (text: string): unknown => {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}
export const simulationOf = (kind: keyof Asks) =>
  (simulations[kind] as Simulation | undefined) ?? genericSimulation(kind)
