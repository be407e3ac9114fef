import type { Calls } from '@/common/im/contract'
import type { Data, Send } from '@/config/request'
import type { Connection } from '../../core/sockets'
import { masked, addLogEntry } from '../../core/log'
import { memory } from '../../core/tables'
import { takePreset, type Preset } from '../../core/presets'
import { refuse, Refusal } from '../../core/refuse'
import { checkSignature, personOf } from './accounts'
import { openUpload } from './files'
import { friendCalls } from './friends'
import { groupCalls } from './groups'
import { messageCalls } from './messages'
import { accountStateOf } from './store'
import { caller } from './push'
import { conversationFor, messageFor } from './views'

/** What the service does at each call; `account` is proven. They run in one go, as the host's do. */
export type Handlers = {
  [C in Exclude<keyof Calls, 'login' | 'ping'>]: (data: Send<Calls[C]>, account: string) => Data<Calls[C]>
}
const calls: Handlers = { openUpload, ...messageCalls, ...friendCalls, ...groupCalls }

/** Who speaks on which line. */
const accounts = memory('im: lines', () => new Map<Connection, string>())

function logIn(line: Connection, { userID, userSig, since }: Send<Calls['login']>): Data<Calls['login']> {
  checkSignature(userID, userSig)
  closed(line)
  accounts().set(line, userID)
  const state = accountStateOf(userID)
  state.lines.add(line)
  state.log ??= []
  const missed = since === undefined ? [] : state.log.slice(since)
  return {
    conversations: [...state.participants.values()].flatMap(seat => conversationFor(userID, seat) ?? []),
    missed: missed
      .filter(
        ({ what, kept }) => kept.chat.participants.has(userID) && !(what === 'received' && kept.deletedBy.has(userID)),
      )
      .map(({ what, kept }) => ({ what, message: messageFor(userID, kept) })),
  }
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

interface Asked {
  id: string
  call: string
  data: any
}

/** A preset must name a chat call: one for every action leaves the chat alone. */
export function receive(line: Connection, asked: Asked) {
  const preset = takePreset(asked.call, { mustBeNamed: true })
  if (preset?.does === 'silence') return
  if (preset?.ms) setTimeout(() => answerCall(line, asked, preset), preset.ms)
  else answerCall(line, asked, preset)
}

function answerCall(line: Connection, { id, call, data }: Asked, preset?: Preset) {
  if (call === 'login') {
    const answer = run(() => logIn(line, data))
    return line.send({ id, at: accounts().has(line) ? accountStateOf(data.userID).log!.length : 0, ...answer })
  }
  const account = accounts().get(line)
  if (!account) return // whoever gets no answer logs in anew
  const { answers, log } = accountStateOf(account)
  if (call === 'ping') return line.send({ id, at: log!.length, data: null })
  if (!answers.has(id)) {
    caller.line = line
    const handler = new Map<string, (data: any, account: string) => unknown>(Object.entries(calls)).get(call)
    const answer = run(() => {
      if (preset?.does === 'code') refuse(preset.msg, preset.code)
      return (handler ?? refuse('不支持的操作', 404))(data, account)
    })
    caller.line = undefined
    answers.set(id, { id, ...answer })
    if (answers.size > 200) answers.delete(answers.keys().next().value!)
    addLogEntry({
      at: Date.now(),
      kind: 'chat',
      what: call,
      who: personOf(account)?.nickname,
      sent: masked(data),
      reply: masked(answer),
    })
  }
  // A socket has no broken replies: whatever spoils an HTTP answer loses this one.
  if (!preset || preset.does === 'code' || preset.does === 'delay') line.send({ at: log!.length, ...answers.get(id) })
}

export function closed(line: Connection) {
  const account = accounts().get(line)
  accounts().delete(line)
  if (account) accountStateOf(account).lines.delete(line)
}
