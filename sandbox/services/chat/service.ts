/*
 * Answers the calls that arrive on chat connections. `receive` applies any preset and passes on to
 * answerCall, where login ties the connection to an account and every other call needs that tie.
 * The handlers gathered in `calls` do the work, and `run` turns what they throw into a reply. Each
 * account keeps its recent replies by call id, so a repeated id gets the kept reply and is not
 * carried out twice.
 */
import type { Calls } from '@/common/im/contract'
import type { Data, Send } from '@/config/request'
import type { Connection } from '../../core/sockets'
import { masked, addLogEntry } from '../../core/log'
import { memory } from '../../core/tables'
import { nameActions, takePreset, type Preset } from '../../core/presets'
import { refuse, Refusal } from '../../core/refuse'
import { checkSignature, personOf } from './accounts'
import { openUpload } from './files'
import { friendCalls } from './friends'
import { groupCalls } from './groups'
import { messageCalls } from './messages'
import { accountStateOf } from './store'
import { conversationPage } from './conversations'
import { caller, latest, missedSince } from './push'

/** The handler for each call; `account` is authenticated. They are synchronous, like the API host's. */
export type Handlers = {
  [C in Exclude<keyof Calls, 'login' | 'ping'>]: (data: Send<Calls[C]>, account: string) => Data<Calls[C]>
}
const calls: Handlers = {
  openUpload,
  getConversationList: ({ next }, account) => conversationPage(account, next),
  ...messageCalls,
  ...friendCalls,
  ...groupCalls,
}
nameActions([...Object.keys(calls), 'login', 'ping'])

/** The account logged in on each connection. */
const accounts = memory('im: connections', () => new Map<Connection, string>())

function logIn(connection: Connection, { userID, userSig, since }: Send<Calls['login']>): Data<Calls['login']> {
  checkSignature(userID, userSig)
  // Comes after the signature check, so a failed login leaves the old tie, while a good one first
  // takes the connection from its former account.
  closed(connection)
  accounts().set(connection, userID)
  const state = accountStateOf(userID)
  state.connections.add(connection)
  state.log ??= { start: Date.now(), changes: [] }
  // With `start` 1000 and 5 changes the latest is 1005: a `since` of 1003 replays what is left of
  // changes 1004 and 1005, and a number outside 1000 to 1005 gets the conversation page.
  if (since === undefined || since < state.log.start || since > latest(state)) return conversationPage(userID)
  for (const frame of missedSince(userID, since)) connection.send(frame)
  return null
}

function run(handle: () => unknown) {
  try {
    return { data: handle() }
  } catch (error) {
    if (error instanceof Refusal) return { code: error.code, message: error.msg }
    console.error(error)
    return { code: 500, message: '服务器错误' }
  }
}

interface IncomingCall {
  id: string
  call: string
  data: any
}

/** A preset must name a chat call: one for every action leaves the chat alone. */
export function receive(connection: Connection, asked: IncomingCall) {
  const preset = takePreset(asked.call, { mustBeNamed: true })
  // Silence drops the call before its handler runs, whereas a lost reply in answerCall still
  // carries the call out.
  if (preset?.does === 'silence') return
  if (preset?.ms) setTimeout(() => answerCall(connection, asked, preset), preset.ms)
  else answerCall(connection, asked, preset)
}

function answerCall(connection: Connection, { id, call, data }: IncomingCall, preset?: Preset) {
  if (call === 'login') {
    const answer = run(() => logIn(connection, data))
    return connection.send({
      id,
      at: accounts().has(connection) ? latest(accountStateOf(data.userID)) : 0,
      ...answer,
    })
  }
  const account = accounts().get(connection)
  if (!account) return // a client that gets no reply logs in again
  const state = accountStateOf(account)
  const { answers } = state
  if (call === 'ping') return connection.send({ id, at: latest(state), data: null })
  // A socket has no broken replies: whatever spoils an HTTP answer loses this one.
  const isLost = preset && preset.does !== 'code' && preset.does !== 'delay'
  if (!answers.has(id)) {
    // `push` leaves the message itself out for this connection. The mark holds only while the
    // handler runs, so a handler that awaited something would push after it is cleared.
    caller.connection = connection
    // A Map of own entries keeps a name such as `constructor` from finding an inherited function.
    const handler = new Map<string, (data: any, account: string) => unknown>(Object.entries(calls)).get(call)
    const answer = run(() => {
      if (preset?.does === 'code') refuse(preset.msg, preset.code)
      return (handler ?? refuse('不支持的操作', 404))(data, account)
    })
    caller.connection = undefined
    answers.set(id, { id, ...answer })
    // A Map keeps insertion order, so the first key belongs to the oldest reply.
    if (answers.size > 200) answers.delete(answers.keys().next().value!)
    addLogEntry({
      at: Date.now(),
      kind: 'chat',
      what: call,
      who: personOf(account)?.nickname,
      sent: masked(data),
      reply: masked(answer),
      ...(isLost && { instead: 'no answer' }),
    })
  }
  // `at` is read anew, so a repeated reply carries the current change number.
  if (!isLost) connection.send({ at: latest(state), ...answers.get(id) })
}

/**
 * The account's log and replies stay, so a later login can catch up from where the client left
 * off.
 */
export function closed(connection: Connection) {
  const account = accounts().get(connection)
  accounts().delete(connection)
  if (account) accountStateOf(account).connections.delete(connection)
}
