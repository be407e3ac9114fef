import type { Element } from '@/common/im/types'
import type { Context, Handlers } from '../../core/handlers'
import { refuse } from '../../core/refuse'
import { accountOf, administrator, cdn, exists, personOf, sign } from './accounts'
import { seedChats, seedUser } from './seed'
import { chatOf, post, type Post } from './post'
import { groups } from './store'

/*
 * The chat service's interface for the rest of the sandbox. Users are identified by `accountOf(user, test)`, groups by
 * id. The host acts as administrator, so nothing here checks permissions.
 */
export { accountOf, administrator, personOf } from './accounts'
export { addMembers, dissolve, makeGroup, transferOwnership } from './groups'
export { chatFiles } from './files'

/** Sends a message from an account to a user or a group. */
export function sendAs(from: string, to: string, content: string | Element, more: Omit<Post, 'element'> = {}) {
  seedChats()
  const element = typeof content === 'string' ? ({ type: 'TIMTextElem', payload: { text: content } } as const) : content
  const chat = exists(to) ? chatOf(from, to) : (groups().get(to) ?? refuse('群聊不存在'))
  return post(from, to, chat, { element, ...more })
}

/** Sends a notice from the host over the chat connection, for example that a payment has arrived. */
export const sendSystemNotice = (account: string, data: { source: string }) =>
  sendAs(administrator, account, {
    type: 'TIMCustomElem',
    payload: { data: JSON.stringify(data), description: '', extension: '' },
  })

/** For an action of the host that reads what the chat's seeds make: it may come before the first chat login. */
export function prepareChats({ origin, test }: Context) {
  cdn().origin = origin
  seedChats(test)
}

export const chatAccounts = {
  'im/home': (_, context) => {
    const { user, test } = context
    prepareChats(context)
    const account = accountOf(user, test)
    seedUser(user.id, account)
    return { account, user_sig: sign(account), qrcode: JSON.stringify({ s: 'user', id: user.id }) }
  },
  'im/genAccount': ({ user_ids }, { test }) =>
    [JSON.parse(user_ids)].flat().map(id => ({ user_id: String(id), account: accountOf({ id }, test) })),
  'im/parseAccount': ({ accounts }) =>
    [JSON.parse(accounts)].flat().flatMap(account => {
      const person = personOf(account)
      return person ? { user_id: String(person.id), account } : []
    }),
} satisfies Partial<Handlers>
