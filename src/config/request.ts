import { noteAsker } from '@/kit/asker'
import { toast } from '@/kit/dialogs'
import type { LocalFile } from '@/kit/device'
import { callHost, formSize, type HttpReply } from '@/kit/http'
import { blobOf } from '@/kit/localFile'
import { hasNetwork, installed } from '@/kit/native'
import { isQuiet } from '@/kit/quiet'
import { scoped } from '@/kit/scoped'
import { networkErrorText, Unanswered } from '@/kit/unanswered'
import { sendWithRelogin, type Envelope } from './relogin'
import { restoreTypes } from './replyTypes'
import { settings } from './settings'

export { Unanswered }

/* ---- the contract: each area declares its actions in its `api.ts` ---- */

/**
 * Every action under `api/`. `send`: the request's fields; `reply`: its `data`; `more`: other fields of the envelope.
 * Replies arrive with the types declared here (`restoreTypes`): make flags, states and counts a `number`. An amount
 * that is only shown is a `string | number`.
 */
export interface Api {}
/** The same for the merchants' back office, under `business/`. */
export interface BusinessApi {}

/**
 * A row's id. The host writes it as a number here and as a text there, but `restoreTypes` gives it the same type in every
 * reply. The query of a page holds it as a text: compare `String(id)` with that.
 */
export type Id = string | number
export type Send<E> = E extends { send: infer S } ? S : {}
export type Data<E> = E extends { reply: infer R } ? R : null
export type More<E> = E extends { more: infer M } ? M : {}
/** 200 is success. Any other code is the host's refusal, and `msg` says why. */
export type Reply<E> = { code: number; msg: string } & Content<E>
type Content<E> = { data: Data<E> } & Partial<More<E>>
/** What `build/replyTypes.ts` reads. `data` may be missing, as in a refusal. @public */
export type Replies = { [A in keyof Api as `api/${A}`]: Partial<Content<Api[A]>> } & {
  [A in keyof BusinessApi as `business/${A}`]: Partial<Content<BusinessApi[A]>>
}
/** One page of rows. Pages are numbered from 1. */
export interface PageOf<Row> {
  data: Row[]
  current_page: number
  last_page: number
  per_page?: number
  total?: number
}

export interface Options {
  method?: 'GET' | 'POST'
  /** Goes into the URL, also for a POST. */
  query?: Record<string, string | number | undefined>
  /** Sends the fields as JSON instead of as a form. */
  json?: boolean
  header?: Record<string, string>
  /** The second host, which the merchants' pages use for uploads and a few calls. */
  base?: 'second'
  /** 1: may repeat the previous URL within 300 ms. For reads and for actions on different rows, never for payments. */
  isReturn?: 1
  isBusiness?: 1
  /** 2: never opens the login page, whatever the reply. For what only users have, on a page that guests may open. */
  isLogin?: 2
  /** 1: isn't resent after a login. */
  isAgain?: 1
  /**
   * JSON without a `code` is no answer, rather than a refusal. For a call on which money or an order hangs; `accepted` sees
   * to it by itself.
   */
  movesMoney?: true
  /** The call starts or ends a login, so its reply is handed over even if the user has changed meanwhile. */
  changesLogin?: true
}

type Args<E, More> =
  {} extends Send<E> ? [fields?: Send<E>, options?: Options & More] : [fields: Send<E>, options?: Options & More]

/**
 * Calls the host. A refusal resolves as a success does, so await the call through `accepted`, or look at `code`.
 * Without a usable reply it rejects with `Unanswered`.
 */
export function request<A extends keyof Api>(
  action: A,
  ...args: Args<Api[A], { isBusiness?: undefined }>
): Promise<Reply<Api[A]>>
export function request<A extends keyof BusinessApi>(
  action: A,
  ...args: Args<BusinessApi[A], { isBusiness: 1 }>
): Promise<Reply<BusinessApi[A]>>
export async function request(
  action: string,
  ...[fields = {}, options = {}]: [fields?: any, options?: any]
): Promise<any> {
  if (mayRepeat.get()) options = { ...options, isReturn: 1 }
  if (isQuiet()) options = { ...options, isReturn: 1, isLogin: 2 }
  const { method = 'POST', json, query } = options
  const address = addressOf(action, options)
  const url = new URL(address)
  for (const [name, value] of formPairs({ ...query, ...(method === 'GET' && fields) }))
    url.searchParams.set(name, value)
  const type = json ? 'application/json' : 'application/x-www-form-urlencoded'
  const body = method === 'GET' ? undefined : json ? JSON.stringify(fields) : new URLSearchParams(formPairs(fields))
  if (isOffline()) throw new Unanswered('offline')
  if (isRepeat(address) && !options.isReturn) throw new Unanswered('dropped')
  // A quiet read between two taps must not hide that the second one repeats the first.
  if (!isQuiet()) lastSent = { address, at: performance.now() }
  const returnToAsker = noteAsker()
  const mark = currentMark.get()
  const send = (headers: Record<string, string>) => {
    mark?.set()
    return callHost(url, { method, body, headers: { 'content-type': type, ...headers } }).then(parseReply)
  }
  try {
    const reply = await sendWithRelogin(address, options, send, mark?.clear)
    return restoreTypes(pathOf(action, options), reply)
  } finally {
    returnToAsker()
  }
}

/**
 * The data of a call that must succeed: `await accepted(request(…))`. A refusal is toasted and ends the action, as a lost
 * reply does. So does JSON without a code, which isn't the host's refusal: the host may have acted.
 */
export async function accepted<Data>(call: Promise<{ code: number; msg: string; data?: Data }>): Promise<Data> {
  const { code, msg, data } = await call
  if (typeof code !== 'number') throw new Unanswered('failed')
  if (code === 200) return data as Data
  toast(msg)
  throw new Unanswered('refused')
}

export interface Upload extends Pick<Options, 'base' | 'isBusiness' | 'header'> {
  /** The name of the form's field. The files of a list, even of one, go out as "file[0]", "file[1]" … */
  name?: string
  formData?: Record<string, unknown>
  /** From 0 to 1. The installed app reports none. */
  onProgress?: (part: number) => void
}
/** In ms: one minute, plus the time that the bytes take at 50 KB/s. */
export const uploadTimeout = (bytes: number) => 60_000 + Math.ceil(bytes / 50)

/** Uploads files. Unlike `request`, it has no offline check and no repeat guard. */
export async function upload<A extends keyof Api>(
  action: A,
  files: File | LocalFile | (File | LocalFile)[],
  { name = 'file', formData = {}, onProgress, ...options }: Upload = {},
): Promise<Reply<Api[A]>> {
  const form = new FormData()
  for (const [field, value] of formPairs(formData)) form.set(field, value)
  for (const [index, file] of [files].flat().entries()) {
    form.append(Array.isArray(files) ? `${name}[${index}]` : name, await blobOf(file), file.name)
  }
  const address = addressOf(action, options)
  return sendWithRelogin(address, { ...options, takesNotice: true }, headers =>
    post(address, form, headers, onProgress),
  )
}

/** Requests that `run` starts synchronously skip the repeat guard. For lists, which call one URL page after page. */
export const repeatable = <T>(run: () => T): T => mayRepeat.during(true, run)
const mayRepeat = scoped(false)

/** What is stored against a second order or payment while a first one may have gone through. */
export interface Mark {
  set: () => void
  clear: () => void
}
/**
 * Sets the mark as the request that `run` starts synchronously leaves. A 401 proves that the host has done nothing, so the
 * mark is away while the user logs in, when phones like to end the app, and is set anew as the request is sent again.
 */
export const marked = <T>(mark: Mark, run: () => T): T => currentMark.during(mark, run)
const currentMark = scoped<Mark | undefined>(undefined)

/* ---- sending ---- */

function addressOf(action: string, { base, isBusiness }: Options) {
  if (/^https?:\/\//i.test(action)) return action
  return base === 'second' ? settings.secondApi + action : `${settings.api}/${pathOf(action, { isBusiness })}`
}
const pathOf = (action: string, { isBusiness }: Options) => `${isBusiness ? 'business' : 'api'}/${action}`

/** Omits `undefined`, sends `null` as an empty string, and arrays and objects as JSON. */
export const formPairs = (fields: object): [string, string][] =>
  Object.entries(fields).flatMap(([name, value]) =>
    value === undefined
      ? []
      : [[name, value === null ? '' : typeof value === 'object' ? JSON.stringify(value) : String(value)]],
  )

let lastSent = { address: '', at: 0 }
const isRepeat = (address: string) => address === lastSent.address && performance.now() - lastSent.at < 300

function isOffline() {
  if (hasNetwork()) return false
  if (!isQuiet()) toast(networkErrorText)
  return true
}

async function post(url: string, form: FormData, headers: Record<string, string>, onProgress?: (part: number) => void) {
  const timeout = uploadTimeout(formSize(form))
  if (!onProgress || installed) return parseReply(await callHost(url, { method: 'POST', body: form, headers, timeout }))
  // `fetch` doesn't report upload progress.
  const call = new XMLHttpRequest()
  await new Promise((done, fail) => {
    call.open('POST', url)
    call.timeout = timeout
    for (const [name, value] of Object.entries(headers)) call.setRequestHeader(name, value)
    call.upload.onprogress = ({ loaded, total }) => onProgress(total ? loaded / total : 0)
    call.onload = done
    call.onerror = call.ontimeout = call.onabort = fail
    call.send(form)
  })
  return parseReply({ status: call.status, text: call.responseText })
}

/** A status from 500 on may come from a gateway after the host has acted, so its body is no refusal. */
function parseReply({ status, text }: HttpReply): Envelope {
  const body: unknown = status < 500 && JSON.parse(text)
  if (typeof body !== 'object' || !body) throw new Error(`No usable reply (HTTP ${status})`)
  return body
}
