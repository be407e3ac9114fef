/*
 * Tests the chat tab: its conversation list, the counts in the bottom bar, the contacts and the
 * moments. A test can prepare the sandbox before the app opens; later changes to the sandbox must
 * then reach the open page without a reload. What is visible is read back as text without spaces,
 * so a label and its count appear as one word.
 */
import { expect, test, vi } from 'vitest'
import { notices } from '../../../sandbox/areas/chat/notices/table'
import { sendAs } from '../../../sandbox/services/chat'
import { custom } from '../../../sandbox/services/chat/elements'
import { askToBeFriends, befriend } from '../../../sandbox/services/chat/friends'
import { makeGroup } from '../../../sandbox/services/chat/groups'
import { isAt } from '../../support/address'
import { isShown, settle } from '../../support/app'
import { nextCall } from '../../support/presets'
import { openChatPage } from '../contacts/support'

/** 古城百事通 has no conversations, friends or notices. */
const me = 'users_3006'
const openTab = (prepare?: () => unknown) => openChatPage('tabBar/chatNew', { as: '13800003006', prepare })

/**
 * Hidden elements are left out, because pages lower in the stack may still be in the document.
 * Removing white space turns a button's label and badge into, for example, "聊天1".
 */
const textsOf = (selector: string) =>
  [...document.querySelectorAll(selector)].filter(isShown).map(element => element.textContent!.replace(/\s/g, ''))
const expectBar = (...texts: string[]) => vi.waitFor(() => expect(textsOf('nav button')).toEqual(texts))
const expectRows = (...names: string[]) =>
  vi.waitFor(() => expect(textsOf('[role=listitem] p:first-child > span')).toEqual(names))

/**
 * Notices go by the number 3006, while chat calls use the account name users_3006 for the same
 * user.
 */
const addNotice = (content: string) =>
  notices.add({ user: 3006, category: 'system', source: '', source_id: 0, title: '通知', content, at: Date.now() })

test('messages, notices and requests are counted up and down without a reload', async () => {
  const { see, tap, back, at } = await openTab(() => addNotice('系统今晚升级'))
  await see('快去聊天吧')
  await see('系统今晚升级')
  await expectBar('商城', '聊天1', '通讯录', '朋友圈')

  sendAs('users_2', me, '在吗')
  askToBeFriends('users_3', me, '你好')
  // The chat count adds the notice and the unread message, 1 + 1 = 2; the friend request counts
  // separately, at the contacts.
  await expectBar('商城', '聊天2', '通讯录1', '朋友圈')

  await tap('林间小鹿')
  await at('chat/chat/chat?username=users_2')
  await see('在吗')
  back()
  // Reading the conversation takes away its one message and leaves the notice.
  await expectBar('商城', '聊天1', '通讯录1', '朋友圈')
  await tap('通讯录')
  await tap('新的朋友')
  await see('你好')
  back()
  await expectBar('商城', '聊天1', '通讯录', '朋友圈')

  await tap('商城')
  await at('tabBar/index')
  // Outside the chat the bar has other buttons, and the remaining notice is shown on the chat's
  // own entry.
  await expectBar('商城', '视播', '澄岫聊天1', '本地', '我的')
  await tap('澄岫聊天')
  await expectBar('商城', '聊天1', '通讯录', '朋友圈')
})

test('a message that fails after its sender has left the conversation is marked in the list until it goes out', async () => {
  const app = await openTab(() => sendAs('users_2', me, '到哪儿了'))
  await app.tap('到哪儿了')
  await app.type('说点什么…', '十分钟后到')
  // The refusal takes 1.5 seconds, long enough for the user to be back in the list when the
  // message fails.
  nextCall('sendMessage', { code: 503, msg: '服务繁忙', ms: 1500 })
  await app.tap('发送')
  app.back()
  await app.see('服务繁忙')
  await app.tap('关闭')
  await app.see('[有消息未发送]')
  await app.tap('林间小鹿')
  await app.press('未发送')
  await app.tap('重新发送')
  await app.gone('重新发送')
  app.back()
  await app.see('十分钟后到')
  await app.gone('[有消息未发送]')
})

test("yesterday's message gets its date in a list and a conversation that have stayed open", async () => {
  // Only Date is replaced, so real timers keep running, and the clock moves on by itself from
  // 18:00.
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true, now: new Date('2026-03-05T18:00:00+08:00') })
  const { see, gone, tap, back } = await openTab(() => {
    // The clock goes back an hour for the sending, which stamps the message 17:00, and returns to
    // 18:00 afterwards.
    vi.setSystemTime(Date.now() - 3_600_000)
    sendAs('users_2', me, '明天十点见')
    vi.setSystemTime(Date.now() + 3_600_000)
  })
  await see('17:00')
  vi.advanceTimersByTime(20) // Vue ignores a tap at the very time at which its row was drawn
  await tap('林间小鹿')
  await see('17:00:00')
  // The next morning comes with the conversation still open. The time there must gain its date,
  // and so must the list's row after going back.
  vi.setSystemTime(new Date('2026-03-06T08:00:00+08:00'))
  await see('2026-03-05 17:00:00')
  await gone('17:00:00')
  back()
  await see('3月05日 17:00')
})

test('a tap opens its conversation although the clock has been set back', async () => {
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true })
  const { see, tap } = await openTab(() => sendAs('users_2', me, '在吗'))
  await see('在吗')
  // The row was drawn an hour "later" than the tap now occurs. Vue compares such times to ignore
  // events older than their listener, so the tap could get lost.
  vi.setSystemTime(Date.now() - 3_600_000)
  await tap('林间小鹿')
  await isAt('chat/chat/chat?username=users_2')
})

test('messages stop at 99+, requests are shown in full, and a refusal keeps the counts', async () => {
  // One notice and 99 messages make 100, the first total above the limit, while 120 requests stay
  // a plain number.
  const { tap } = await openTab(() => {
    addNotice('欢迎')
    for (let at = 1; at <= 99; at++) sendAs('users_2', me, '早')
    for (let at = 1; at <= 120; at++) askToBeFriends(`neighbour_${at}`, me)
  })
  await expectBar('商城', '聊天99+', '通讯录120', '朋友圈')
  nextCall('notify/home', { code: 403, times: 0 })
  nextCall('getFriendApplicationList', { code: 403, times: 0 })
  await tap('通讯录')
  // The replies must be in before the bar is checked, or the old counts would pass without having
  // met the refusal.
  await settle()
  await expectBar('商城', '聊天99+', '通讯录120', '朋友圈')
})

test('a row shows remark, mention and announcement; the administrator is never listed', async () => {
  await openTab(() => {
    befriend(me, 'users_2', { of: '小鹿同学' })
    sendAs('users_2', me, '在吗')
    sendAs('administrator', me, '系统')
    makeGroup('users_3', { groupID: '777', name: '采茶群', memberList: [me] })
    sendAs('users_3', '777', custom('notice', '周六集合'), { atUserList: [me] })
  })
  // Three senders wrote, yet two rows are expected: the administrator's message makes none.
  await vi.waitFor(() => expect(textsOf('[role=listitem]')).toHaveLength(2))
  // The order of the two rows is left open. Each pattern runs through the row's text without
  // spaces: unread count, remark, time and message for the friend; name, time, mention and
  // announcement for the group.
  expect(textsOf('[role=listitem]')).toEqual(
    expect.arrayContaining([
      expect.stringMatching(/^1小鹿同学[\d:]+在吗$/),
      expect.stringMatching(/采茶群[\d:]+\[有人@我]\[群公告]周六集合$/),
    ]),
  )
})

test('a long press pins and deletes the pressed conversation; a refusal is shown', async () => {
  const { choose, see } = await openTab(() => sendAs('users_2', me, '在吗'))
  await expectRows('林间小鹿')
  sendAs('users_3', me, '早')
  await expectRows('周小满', '林间小鹿')
  await choose('林间小鹿', '置顶')
  // Pinning lifts the older conversation above the newer one.
  await expectRows('林间小鹿', '周小满')

  nextCall('pinConversation', { code: 403, msg: '操作太频繁' })
  await choose('林间小鹿', '取消置顶')
  await see('操作太频繁')
  await choose('周小满', '删除')
  await expectRows('林间小鹿')
  // Each friend had sent one unread message, so deleting one conversation also lowers the count
  // from 2 to 1.
  await expectBar('商城', '聊天1', '通讯录', '朋友圈')
})

test('the contacts follow the friends and forget them at a logout', async () => {
  const { tap, see, gone } = await openTab()
  await tap('通讯录')
  await see('0个朋友')
  // The friendship is made while the contacts are open, so name and number must change without
  // another visit.
  befriend(me, 'users_2', { of: '小鹿同学' })
  await see('小鹿同学')
  await see('1个朋友')
  ;(await import('@/config/session')).session.end()
  await gone('小鹿同学')
})

test('the moments are counted at once, but loaded only when chosen and at each further tap', async () => {
  const { tap, sentTo } = await openChatPage('tabBar/chatNew')
  // The count of 3 appears although the list of moments has not been requested, which the next
  // check proves.
  await vi.waitFor(() => expect(textsOf('nav button').at(-1)).toBe('朋友圈3'))
  expect(sentTo('chat_moments/index')).toEqual([])
  await tap('朋友圈')
  await vi.waitFor(() => expect(sentTo('chat_moments/index')).toEqual([{ page: '1' }]))
  await tap('聊天')
  await tap('朋友圈')
  // Returning to the moments asks for page 1 again and does not go on to page 2.
  await vi.waitFor(() => expect(sentTo('chat_moments/index')).toEqual([{ page: '1' }, { page: '1' }]))
})

test('a scanned card opens that user', async () => {
  const { press, answers, at } = await openTab()
  // The scanner's answer must be set before the menu entry is pressed. Id 2 on the card becomes
  // the account users_2 in the address.
  answers.scan = JSON.stringify({ s: 'user', id: 2 })
  await press('更多')
  await press('扫一扫', 'menuitem')
  await at('chat/mail/userinfo?imAccount=users_2')
})
