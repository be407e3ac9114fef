/*
 * Checks the page that picks the chats for a shared card, a picture or forwarded messages. The
 * card travels through shareData in localStorage, not through the address, so the tests write it
 * there and then open the picker over a conversation. What arrived is read from the sandbox's chat
 * service by payloads, and the picker is expected to return to that conversation once the sending
 * has succeeded.
 */
import { expect, test, vi } from 'vitest'
import { sendAs } from '../../../sandbox/services/chat'
import { befriend } from '../../../sandbox/services/chat/friends'
import { accountStateOf } from '../../../sandbox/services/chat/store'
import { openApp, settle, shopper } from '../../support/app'
import {
  addresses,
  chatCalls,
  delivered,
  group,
  location,
  me,
  openConversation,
  peer,
  rows,
} from '../conversation/support'

const goods = { image: '', title: '云岭春茶', source: 'mall', intro: '美好事物，都分享给您', id: 7, codeNew: 'abc' }
/**
 * An empty string is stored as a JSON string, which stands for a record without a card.
 */
const store = (record: unknown) => localStorage.setItem('shareData', JSON.stringify(record))
const payloads = (to: string) => delivered(to).map(({ element }) => element.payload)

/** Over the conversation with 顾清和. 周小满 is a friend, under the remark "Man.", who has never written. */
async function openPicker(record: unknown, query = '') {
  const app = await openConversation(addresses.single, () => {
    sendAs(peer, me, '在吗')
    befriend(me, 'users_3')
    accountStateOf(me).friends.get('users_3')!.remark = 'Man.'
  })
  store(record)
  await app.open(`#/pages/chat/mail/shareList${query}`)
  return app
}

test('goods go to a recent chat and to a friend found by search, then the page closes once', async () => {
  const app = await openPicker(goods)
  await app.tap('多选')
  await app.tap('顾清和')
  await app.tap('搜索')
  // A friend who has never written is missing from the recent chats. "N." finds "Man." because the
  // case of letters is ignored.
  await app.type('搜索', 'N.')
  await app.gone('最近的聊天')
  await app.tap('Man.')
  // Going back here closes the search and not the picker; both choices are kept, as the 2 on the
  // button shows.
  app.back()
  await app.see('最近的聊天')
  await app.tap('发送(2)')
  await app.see('[链接]云岭春茶')
  await app.tap('发送')
  await app.see('已发送')
  // Had the page closed twice, the conversation would be gone as well.
  await vi.waitFor(() => expect(location()).toBe(addresses.single))
  const card = { data: 'share', description: 'mall', extension: JSON.stringify(goods) }
  expect([payloads(peer), payloads('users_3')]).toEqual([[card], [card]])
  expect(rows().at(-1)).toContain('云岭春茶')
})

test('after a partial failure only the failed message goes again, under its old id', async () => {
  const app = await openPicker(goods)
  // The friend refuses the message while the group accepts it, so the first round ends half done.
  accountStateOf(peer).blocked.add(me)
  await app.tap('多选')
  for (const text of ['顾清和', '周末采茶小分队', '发送(2)', '发送']) await app.tap(text)
  await app.see('对方已拒收你的消息')
  await settle()
  accountStateOf(peer).blocked.clear()
  for (const text of ['发送(2)', '发送']) await app.tap(text)
  await app.see('已发送')
  // Two calls in the first round and one in the second make three; a group that was sent to again
  // would make four.
  expect([payloads(peer).length, payloads(group).length, chatCalls('sendMessage').length]).toEqual([1, 1, 3])
  await vi.waitFor(() => expect(location()).toBe(addresses.single))
  // A retry under a new id would leave the failed row standing beside the delivered one.
  expect(rows().filter(row => row.includes('云岭春茶'))).toHaveLength(1)
})

test('a missing card is reported, a late one is read at the tap, and one that no app draws is not sent', async () => {
  const app = await openPicker('')
  for (const text of ['顾清和', '发送']) await app.tap(text)
  await app.see('获取分享参数失败')
  // The card is written while the picker is already open, so it has to be read at the tap and not
  // when the page loads.
  store({ ...goods, source: 'cbean' })
  for (const text of ['顾清和', '发送']) await app.tap(text)
  await app.see('暂不支持分享到聊天')
  store({ ...goods, source: 'vote', id: 12 })
  await app.tap('顾清和')
  await app.see('[投票]云岭春茶')
  await app.tap('发送')
  await app.see('已发送')
  // Unlike goods, a vote carries its id as the description, and its extension is cut down to id
  // and title.
  expect(payloads(peer)).toEqual([{ data: 'vote', description: '12', extension: '{"id":12,"title":"云岭春茶"}' }])
})

test('a picture that is gone makes no message', async () => {
  // The blob address leads to nothing, so reading the picture fails before any message is made.
  const app = await openPicker(goods, '?poster=blob:gone')
  for (const text of ['顾清和', '发送']) await app.tap(text)
  await app.see('文件读取失败，请返回重试')
  expect(chatCalls('sendMessage')).toEqual([])
})

test('for a forward the picker only names the targets: the stored card stays where it is', async () => {
  const app = await openConversation(addresses.single, () => sendAs(peer, me, '周六见'))
  // The goods lie ready in shareData as a bait: the group must receive the forwarded text and no
  // card.
  store(goods)
  await app.choose('周六见', '转发')
  await app.tap('周末采茶小分队')
  await app.see('[逐条转发]共1条消息')
  await app.tap('发送')
  await app.see('已发送')
  expect([location(), payloads(group)]).toEqual([addresses.single, [{ text: '周六见' }]])
})

test('after a reload a forward says that its messages are gone, instead of closing as if it had sent them', async () => {
  // The address keeps the number of messages, but the messages themselves don't survive a reload.
  // Opening the app straight at this address gives that state.
  const app = await openApp('#/pages/chat/mail/shareList?forwardCount=1', { as: shopper })
  for (const text of ['顾清和', '发送']) await app.tap(text)
  await app.see('请返回重新选择要转发的消息')
})
