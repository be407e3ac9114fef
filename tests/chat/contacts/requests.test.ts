/*
 * Follows friend requests from the search for a person to the request, its acceptance and the
 * greeting, and then the local search. The steps are taken in the app as one account, while the
 * other account's side is played or read directly in the sandbox. Checks on the number of calls
 * and messages guard against sending anything twice.
 */
import { fireEvent, screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { askToBeFriends, befriend } from '../../../sandbox/services/chat/friends'
import { accountStateOf } from '../../../sandbox/services/chat/store'
import { isAt } from '../../support/address'
import { expectLog, isShown, settle } from '../../support/app'
import { nextCall } from '../../support/presets'
import { chatCalls, delivered } from '../conversation/support'
import { openChatPage } from './support'

/**
 * Spaces are dropped, so a row's remark and nickname read as one string, such as "sun.2昵称：林间小鹿".
 */
const rowTexts = () =>
  [...document.querySelectorAll('main [role=button]')].filter(isShown).map(row => row.textContent!.replace(/\s/g, ''))

test('somebody is found by number and asked once, however impatient the taps', async () => {
  const { type, tap, see, at } = await openChatPage('chat/mail/search')
  await type('手机号/昵称', '13800003001')
  await tap('搜索')
  await tap('门卫老赵')
  await tap('添加到通讯录')
  await type('介绍一下自己吧', '我住三号院')
  await type('备注名', '老赵')
  // Keeps the button itself, so that it can be clicked once more after the request has gone out.
  const send = await see('发送')
  await tap('发送')
  await see('申请已发送，等待对方验证')
  await user.click(send)
  await at('chat/mail/userinfo?imAccount=users_3001')
  // The late click must not lead to a second request.
  expect(chatCalls('addFriend')).toHaveLength(1)
  expect(accountStateOf('users_3001').requests.get('users_1')).toMatchObject({ wording: '我住三号院', remark: '老赵' })
})

test('the next page keeps the searched word; nobody found is said in a dialog', async () => {
  const { see, type, scrollDown, sentTo } = await openChatPage('chat/mail/search?keyword=南风')
  await see('南风知我意')
  await scrollDown()
  await see('没有更多了')
  // Page 2 alone would search without a word, so the keyword has to be sent along with it.
  expect(sentTo('chat_friend/addSearchIndex').at(-1)).toEqual({ page: '2', keyword: '南风' })
  await type('手机号/昵称', '查无此人{Enter}')
  await see('用户不存在')
})

test('whoever accepts everybody is a friend at once and is greeted', async () => {
  const { tap, see } = await openChatPage('chat/mail/userinfo?imAccount=users_3006')
  await tap('添加到通讯录')
  await tap('发送')
  await see('已添加')
  await see('发消息')
  // This account needs no approval, so the greeting goes out without any step on its side.
  expect(delivered('users_3006', 'users_1').map(({ element }) => element.payload)).toEqual([
    { data: 'event', description: '我们已经是好友了，可以开始聊天了', extension: '' },
  ])
})

test('a greeting that failed is sent again as the same message', async () => {
  const { tap, see } = await openChatPage('chat/mail/addFriend?imAccount=users_3006')
  // The failed greeting is logged, and the log has to be announced before it happens.
  expectLog('The greeting was not sent')
  nextCall('sendMessage', { code: 403, msg: '服务繁忙' })
  await tap('发送')
  await see('已添加')
  await settle()
  await tap('发送')
  // The first tap made the friendship but its greeting was refused; the second tap delivers the
  // only one.
  await vi.waitFor(() => expect(delivered('users_3006', 'users_1')).toHaveLength(1))
  const { openPage } = await import('@/kit/pages')
  await vi.waitFor(() => expect(location.hash).not.toContain('addFriend'))
  await openPage('pages/chat/chat/chat', { username: 'users_3006' })
  await see('暂无更多记录')
  // The conversation would show two bubbles if the failed greeting had stayed beside the repeated
  // one.
  expect(screen.getAllByText('我们已经是好友了，可以开始聊天了')).toHaveLength(1)
})

// Both limits are inclusive: 128 and 48 pass. In the first row both texts are too long, and the
// wording is reported first.
test.each([
  [129, 49, '申请理由不能超过128个字符'],
  [128, 49, '备注不能超过48个字符'],
  [128, 48, '申请已发送，等待对方验证'],
])('a wording of %i and a remark of %i characters: %s', async (wording, remark, text) => {
  const { tap, see } = await openChatPage('chat/mail/addFriend?imAccount=users_3001')
  await see('发送')
  // Sets the long value in a single event instead of typing it letter by letter.
  fireEvent.input(screen.getByLabelText('发送添加好友申请'), { target: { value: '好'.repeat(wording) } })
  fireEvent.input(screen.getByLabelText('设置备注'), { target: { value: '友'.repeat(remark) } })
  await tap('发送')
  await see(text)
})

test('requests are deleted or accepted; a refusal leaves the request', async () => {
  const me = 'users_3001'
  const { see, gone, tap, choose, at } = await openChatPage('chat/mail/notice', { as: '13800003001' })
  // Waits for the empty list first, so the two requests below arrive while the page is already
  // open.
  await see('暂无好友申请')
  askToBeFriends('users_2', me, '我是小鹿')
  askToBeFriends('users_3', me, '我是小满')
  await choose('我是小满', '删除')
  await gone('我是小满')

  nextCall('acceptFriendApplication', { code: 403, msg: '好友数已达上限' })
  await tap('同意')
  await see('好友数已达上限')
  // Works only because the refused attempt left the request and its button in place.
  await tap('同意')
  await see('已通过')
  await at('chat/mail/userinfo?imAccount=users_2')
  // The deleted request must not have made a friend, so users_2 is the only one.
  expect([...accountStateOf(me).friends.keys()]).toEqual(['users_2'])
})

test('the local search shows three friends by nickname or remark, and all of them on its next page', async () => {
  const { type, tap, see, gone } = await openChatPage('chat/mail/searchMerge', {
    as: '13800003001',
    prepare() {
      befriend('users_3001', 'users_3002')
      // With Sunny晴天, who gets no remark, this makes four friends, one more than the first page
      // shows.
      for (const id of [2, 3, 5]) befriend('users_3001', `users_${id}`, { of: `sun.${id}` })
    },
  })
  await type('搜索', 'sun.')
  // The dot is taken literally. Read as a pattern it would also match "Sunny", and the entry for
  // more contacts would appear.
  await vi.waitFor(() => expect(rowTexts()).toEqual(['sun.2昵称：林间小鹿', 'sun.3昵称：周小满', 'sun.5昵称：陈掌柜']))
  await gone('更多联系人')
  await type('搜索', 'SUN')
  await see('Sunny晴天')
  // "SUN" matches three remarks and one nickname regardless of case, so three rows are shown and
  // the fourth waits behind the entry for more.
  expect(rowTexts()).toHaveLength(3)
  await tap('更多联系人')
  await vi.waitFor(() => expect(rowTexts()).toHaveLength(4))
})

test('the local search opens a group', async () => {
  const { type, tap } = await openChatPage('chat/mail/searchMerge')
  await type('搜索', '生活互助')
  await tap('大理古城生活互助群')
  await isAt('chat/groupChat/chat?id=20001')
})
