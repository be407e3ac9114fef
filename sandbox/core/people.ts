import { table } from './tables'
import { refuse } from './refuse'
import { area } from './regions'

export interface Person {
  id: number
  mobile: string
  email: string
  nickname: string
  avatar: string
  /** Empty when none is set. */
  password: string
  payPassword: string
  /** The chosen district's id; undefined until one is chosen. */
  region?: number
  /** "son": a merchant's sub-account; `master` is the merchant. */
  mode: '' | 'son'
  master?: number
  /** Menu keys hidden from this user. */
  disabled: string[]
  /** The bound WeChat identity. */
  wechat?: string
  /** The push id of the user's phone. */
  pushId?: string
  /** Newly registered, with empty balances. */
  newcomer?: boolean
  /** A legacy account that must bind a mobile number or e-mail address at its next login. */
  old?: boolean
}

const person = (id: number, nickname: string, face: string, more: Partial<Person> = {}): Person => ({
  id,
  mobile: `138${String(id).padStart(8, '0')}`,
  email: '',
  nickname,
  avatar: `pic/${face}.png`,
  password: '123456',
  payPassword: '111111',
  region: area('大理市'),
  mode: '',
  disabled: [],
  ...more,
})

/** Users shared by all areas. Their password is 123456, their pay password 111111. */
const commonPeople = () => [
  person(1, '山有木兮', 'woman-artist', { wechat: 'bound' }),
  person(2, '林间小鹿', 'deer'),
  person(3, '周小满', 'man-farmer'),
  person(4, '阿岚的茶室', 'woman-cook'),
  person(5, '陈掌柜', 'man-office-worker'),
  person(6, '小白', 'rabbit-face', { region: undefined, payPassword: '' }),
  person(7, '茶室伙计', 'man-cook', { mode: 'son', master: 4 }),
  person(8, '青禾', 'seedling', {
    disabled: ['book', 'sdxy', 'social_group', 'share_stat', 'partner_apply', 'contract'],
  }),
  person(9, 'demo', 'robot', { mobile: '', email: 'demo@example.com' }),
  person(10, '老街坊', 'old-man', { mobile: '', email: 'old@example.com', old: true }),
]

/**
 * An account that one area needs. Each area has a hundred ids of its own, and the mobile number follows the id: 301 has
 * 13800000301. `face` is a Fluent emoji.
 */
export type PersonSeed = Pick<Person, 'id' | 'nickname'> & { face: string } & Partial<Person>

/** An area's `people.ts` exports `seedPeople`. It may import only types from this file, which imports it. */
const areaSeeds = import.meta.glob<PersonSeed[]>('../areas/**/people.ts', { eager: true, import: 'seedPeople' })

export const people = table<Person>('people', () => {
  const all = commonPeople()
  for (const [file, seeds] of Object.entries(areaSeeds))
    for (const { id, nickname, face, ...more } of seeds) {
      if (all.some(other => other.id === id)) throw new Error(`${file}: the user id ${id} is taken`)
      all.push(person(id, nickname, face, structuredClone(more)))
    }
  return all
})

/** One of the accounts that all areas share. Seeds built from these stay the same when an area adds people. */
export const isCommonPerson = ({ id }: Person) => id <= 10

const logins = table<{ id: string; user: number }>('logins')

export const findPerson = (id: string | number | undefined) => people.get(id) ?? refuse('用户不存在')
export const byAccount = (account: string) =>
  people.find(({ mobile, email }) => account && (account === mobile || account === email))
export const byToken = (token: string) => people.get(logins.get(token)?.user)

/** Creates a login and returns its record as the host sends it. */
export function logIn(user: Person, origin = '') {
  const { id, nickname, mobile, email, mode } = user
  const token = `${id}-${crypto.randomUUID()}`
  logins.add({ id: token, user: id })
  return { token, id, username: mobile || email, nickname, mobile, email, mode, avatar: picture(user.avatar, origin) }
}
export function logOut(token: string) {
  const login = logins.get(token)
  if (login) logins.remove(login)
}

/** Puts an account into the `email` or the `mobile` field. */
export const accountField = (account: string) => (account.includes('@') ? { email: account } : { mobile: account })
/** Creates a user with a generated nickname and no district or passwords. */
export const registerUser = (account: string) => {
  const { id: _, ...row } = person(0, `用户${account.slice(-4)}`, 'seedling', {
    mobile: '',
    password: '',
    payPassword: '',
    region: undefined,
    newcomer: true,
    ...accountField(account),
  })
  return people.add(row)
}
/** Anonymises a user and ends their logins. Rows that refer to them stay. */
export function closeAccount(user: Person) {
  Object.assign(user, { mobile: '', email: '', password: '', payPassword: '', wechat: undefined })
  Object.assign(user, { nickname: '已注销用户', avatar: 'pic/bust-in-silhouette.png' })
  for (const login of logins.filter(login => login.user === user.id)) logins.remove(login)
}

/**
 * The full URL of a picture on the CDN. "pic/honey-pot.png" is the Fluent emoji "honey-pot", or the drawing of that
 * name.
 */
export const picture = (path: string, origin = '') => (/^https?:/.test(path) ? path : `${origin}/files/${path}`)

/** A user as others see them in a list. */
export const profileOf = ({ nickname, avatar }: Pick<Person, 'nickname' | 'avatar'>, origin: string) => ({
  nickname,
  avatar: picture(avatar, origin),
})

export const checkPayPassword = (user: Person, typed: string | undefined) =>
  typed === user.payPassword && typed ? undefined : refuse(user.payPassword ? '支付密码错误' : '请先设置支付密码')
