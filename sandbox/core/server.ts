/*
 * Answers the app's API calls from plain handler functions and logs each call. `answer` reads the
 * request, looks for a preset, runs the handler through `run` and then sends either its reply or
 * the preset's replacement. The order decides what a preset means: silence stops before the
 * handler, while the replacements come after it has done its work. Failures of a handler turn into
 * a reply with a code, not an HTTP error.
 */
import { Hono, type Context as Call } from 'hono'
import { cors } from 'hono/cors'
import type { Handlers, BusinessHandlers, Context } from './handlers'
import { Envelope } from './handlers'
import { masked, addLogEntry } from './log'
import { audited } from './money'
import { byToken } from './people'
import { nameActions, refuseAs, takePreset, type Preset } from './presets'
import { refuse, Refusal } from './refuse'

/**
 * Awaiting a promise that never settles keeps the request open without an answer.
 */
const never = () => new Promise<never>(() => {})

/** What some presets answer in place of the handler's reply, and how the log calls it. */
const replacements: { [D in Preset['does']]?: [name: string, answer: (call: Call) => Response | Promise<never>] } = {
  lost: ['no answer', never],
  http500: ['HTTP 500', call => call.text('Internal Server Error', 500)],
  http502: ['HTTP 502', call => call.json({ code: 502, msg: 'Bad Gateway', data: null }, 502)],
  noCode: ['JSON without a code', call => call.json({ message: 'upstream request timeout' })],
  text: ['no JSON', call => call.text('<html>502 Bad Gateway</html>')],
}

/** Builds the API host from the action handlers. */
export function apiHost(handlers: Handlers, business: BusinessHandlers) {
  // Lower-case keys let calls match in any case; names that differ only in case would collide, and
  // the later one wins.
  const lower = (all: object) => new Map(Object.entries(all).map(([action, run]) => [action.toLowerCase(), run]))
  const bases = { api: lower(handlers), business: lower(business) }
  nameActions(Object.keys({ ...handlers, ...business }))

  async function answer(call: Call, base: keyof typeof bases, test: boolean) {
    const began = Date.now()
    const url = new URL(call.req.url)
    // For base "business", "/test/business/shop/home" is cut at 5 + 8 + 2 = 15, leaving
    // "shop/home".
    const action = url.pathname.slice(url.pathname.indexOf(`/${base}/`) + base.length + 2)
    const { fields, files } = await read(call)
    const token = call.req.header('token') ?? ''
    const { 'user-agent': _, ...headers } = call.req.header()
    // Logged before any preset acts, so a silenced call shows up too; reply and duration are
    // filled in at the end.
    const entry = addLogEntry({
      at: began,
      kind: 'api',
      what: `${base === 'api' ? '' : 'business/'}${action}`,
      who: byToken(token)?.nickname,
      sent: masked(fields),
      headers: masked(headers) as Record<string, string>,
    })
    const preset = takePreset(action)
    if (preset?.does === 'silence') await never()
    if (preset?.ms) await new Promise(done => setTimeout(done, preset.ms))
    const context: Context = {
      token,
      test,
      files,
      headers: call.req.raw.headers,
      origin: call.req.header('x-forwarded-origin') ?? url.origin,
      visitor: byToken(token),
      // A getter, so that only handlers that read `user` demand a login. Its refusal is thrown
      // inside `run` and becomes the 401 reply; handlers open to guests read `visitor`.
      get user() {
        return this.visitor ?? refuse('请先登录', 401)
      },
    }
    const reply = run(() => {
      // Thrown before the handler is looked up, so a forced code changes no data through it.
      if (preset?.does === 'code') refuseAs(preset, token)
      const handler = bases[base].get(action.toLowerCase()) ?? refuseUnknown(action)
      return audited(() => handler(fields, context))
    })
    // "code" and "delay" have no replacement, and neither has a call without a preset; these send
    // the handler's reply.
    const [instead, replace] = replacements[preset?.does ?? 'code'] ?? []
    Object.assign(entry, { reply: masked(reply), instead, ms: Date.now() - began })
    return replace ? replace(call) : call.json(reply)
  }

  const app = new Hono().use(cors())
  for (const prefix of ['', '/test'])
    for (const base of ['api', 'business'] as const)
      app.all(`${prefix}/${base}/*`, call => answer(call, base, prefix !== ''))
  return app
}

function refuseUnknown(action: string): never {
  const message = `The sandbox has no stand-in for "${action}"`
  console.error(message)
  return refuse(message, 404)
}

function run(handle: () => unknown) {
  try {
    // The result isn't awaited: a handler has to finish synchronously, or its promise would end up
    // as the data.
    const result = handle()
    return result instanceof Envelope
      ? { code: 200, msg: '', ...result.more, data: result.data }
      : { code: 200, msg: '', data: result ?? null }
  } catch (error) {
    // This goes out with HTTP status 200; the refusal's code is only in the body.
    if (error instanceof Refusal) return { code: error.code, msg: error.msg, data: error.data }
    console.error(error)
    return { code: 500, msg: '服务器错误', data: null }
  }
}

/** Reads all fields as strings, from the query and from any kind of body. */
async function read(call: Call) {
  // Fields of the body overwrite query fields of the same name.
  const fields: Record<string, string> = { ...call.req.query() }
  const files: Context['files'] = []
  const type = call.req.header('content-type') ?? ''
  if (type.includes('json')) {
    for (const [name, value] of Object.entries(await call.req.json()))
      fields[name] = value === null ? '' : typeof value === 'object' ? JSON.stringify(value) : String(value)
  } else if (call.req.method !== 'GET') {
    // `all` keeps repeated names as arrays: each file is collected, but of several texts the last
    // one stays.
    for (const [name, value] of Object.entries(await call.req.parseBody({ all: true })))
      for (const one of [value].flat())
        if (typeof one === 'string') fields[name] = one
        else files.push({ name: one.name, type: one.type, bytes: new Uint8Array(await one.arrayBuffer()) })
  }
  return { fields, files }
}
