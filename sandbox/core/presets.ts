import { table } from './tables'
import { byToken, logIn, logOut } from './people'
import { refuse } from './refuse'

/** Forces an outcome for an action, to test how the app handles it. */
export interface Preset {
  id: number
  /** Such as "goods/detail" or the chat call "sendMessage"; empty: every action of the API host. */
  action: string
  /** "silence": the request never arrives; "lost": it is carried out, but the reply never comes. */
  does: 'code' | 'http500' | 'http502' | 'noCode' | 'text' | 'delay' | 'silence' | 'lost'
  code: number
  msg: string
  ms: number
  /** How many calls it applies to; 0: until it is removed. */
  times: number
}
export const presets = table<Preset>('presets')

/** What a preset can name, in lower case. Each service adds its own actions. */
const actions = new Set<string>()
export const nameActions = (names: string[]) => names.forEach(name => actions.add(name.toLowerCase()))

/** An action of the back office may be named as the log does: "business/shop/home". */
export function addPreset({ action: named, ...preset }: Omit<Preset, 'id'>) {
  const action = named.replace(/^business\//, '')
  if (action && !actions.has(action.toLowerCase())) refuse(`The sandbox has no action "${action}"`)
  return presets.add({ action, ...preset })
}

/** The outcomes offered in the panel. */
export const outcomes: Record<string, Partial<Preset> & Pick<Preset, 'does'>> = {
  'Refused, with a text': { does: 'code', msg: '操作失败' },
  '401: log in again': { does: 'code', code: 401, msg: '请先登录' },
  '10014: a new token': { does: 'code', code: 10014 },
  '10015: no region yet': { does: 'code', code: 10015 },
  '1111: a notice': { does: 'code', code: 1111, msg: '系统升级中' },
  '2480: the chat message was modified': { does: 'code', code: 2480, msg: '消息已被修改' },
  'Only late': { does: 'delay', ms: 3000 },
  'It never arrives': { does: 'silence' },
  'Done, but the answer is lost': { does: 'lost' },
  'Done, but HTTP 500': { does: 'http500' },
  'Acts, then 502': { does: 'http502' },
  'Done, but JSON without a code': { does: 'noCode' },
  'Done, but no JSON': { does: 'text' },
}

/** Finds the preset for a call and counts one use. */
export function takePreset(action: string, { mustBeNamed = false } = {}) {
  const found = presets.find(preset =>
    preset.action ? preset.action.toLowerCase() === action.toLowerCase() : !mustBeNamed,
  )
  if (found?.times && !--found.times) presets.remove(found)
  return found
}

/** Refuses as the preset says. Code 10014 issues a new token and invalidates the old one. */
export function refuseAs({ code, msg }: Preset, token: string) {
  if (code !== 10014) return refuse(msg, code)
  const user = byToken(token)
  logOut(token)
  return refuse(msg, code, { token: user ? logIn(user).token : '' })
}
