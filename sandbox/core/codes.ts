import { table } from './tables'
import { refuse } from './refuse'

/** Verification codes sent by SMS or e-mail. The panel shows them. */
export const codes = table<{ id: number; account: string; event: string; code: string; until: number }>('codes')

export const sendCode = (account: string, event: string) => {
  if (!/^1\d{10}$|@/.test(account)) refuse('账号格式不正确')
  codes.add({ account, event, code: String(Math.floor(1000 + Math.random() * 9000)), until: Date.now() + 5 * 60_000 })
  return null
}

/** Accepts only the latest code for this account and event. */
export function checkCode(account: string, event: string, typed: string | undefined) {
  const sent = codes.all.findLast(code => code.account === account && code.event === event)
  if (!sent || sent.code !== typed) return refuse('验证码不正确')
  if (sent.until < Date.now()) refuse('验证码已过期', 10010)
  return sent
}

/** One-time keys. Each records what its holder has proved, such as knowing the password. */
const keys = table<{ id: string; proves: string; ref: string }>('keys')
export const issueKey = (proves: string, ref: string | number) =>
  keys.add({ id: crypto.randomUUID(), proves, ref: String(ref) }).id
export const findKey = (id: string, ...proves: string[]) =>
  keys.find(key => key.id === id && proves.includes(key.proves)) ?? refuse('操作已失效，请返回重试')
export const spendKey = keys.remove
