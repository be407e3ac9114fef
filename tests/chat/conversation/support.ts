import { screen } from '@testing-library/dom'
import { log } from '../../../sandbox/core/log'
import { makeGroup } from '../../../sandbox/services/chat'
import { seedChats } from '../../../sandbox/services/chat/seed'
import { accountStateOf } from '../../../sandbox/services/chat/store'
import { cdn } from '../../../sandbox/services/chat/accounts'
import { isShown, openApp, settle } from '../../support/app'
import { longPress as pressLong } from '../../support/longPress'

/** The two have never talked, and are no friends. */
export const me = 'users_1401'
export const peer = 'users_1402'
export const group = '777'

export const addresses = {
  single: `#/pages/chat/chat/chat?username=${peer}`,
  group: `#/pages/chat/groupChat/chat?id=${group}`,
}

/** The text of each row of the top page, from the top down. */
export const rows = () =>
  [...document.querySelectorAll('[role=log] [id^=m]')].filter(isShown).map(row => row.textContent!.trim())

/** What the chat service has stored of the user's conversation with a person or in a group. */
export const delivered = (to = peer, from = me) => {
  const { participants } = accountStateOf(from)
  const { chat } = participants.get(`C2C${to}`) ?? participants.get(`GROUP${to}`) ?? {}
  return (chat?.messages ?? []).filter(message => message.from === from)
}

export const chatCalls = (name: string) => log().filter(({ kind, what }) => kind === 'chat' && what === name)

export const field = () => screen.getAllByLabelText<HTMLTextAreaElement>('消息').find(isShown)!
export const location = () => decodeURIComponent(window.location.hash)

/** A conversation of 苏念: with 顾清和, or in a group of the two and 林间小鹿. `history` runs before the page opens. */
export async function openConversation(address = addresses.single, history?: () => unknown) {
  const app = await openApp(address, {
    as: '13800001401',
    prepare() {
      cdn().origin = window.location.origin
      seedChats()
      makeGroup(peer, { groupID: group, name: '周末采茶小分队', memberList: [me, 'users_2'] })
      history?.()
    },
  })
  await app.see(/^(下拉加载更多|暂无更多记录)$/)
  await settle()

  const longPress = async (target: string | Element) =>
    pressLong(typeof target === 'string' ? await app.see(target) : target)

  return {
    ...app,
    longPress,
    /** Chooses an entry of a message's menu. */
    async choose(target: string | Element, entry: string) {
      await longPress(target)
      await app.press(entry, 'menuitem')
    },
    async write(text: string) {
      await app.type('说点什么…', text)
      await app.tap('发送')
    },
    async more(entry: string) {
      await app.press('更多功能')
      await app.tap(entry)
    },
    /** Opens another page over this one. */
    async open(hash: string) {
      const { openPage, parseAddress } = await import('@/kit/pages')
      const { route, query } = parseAddress(hash)!
      await openPage(route, query)
      await settle()
    },
  }
}
