/*
 * Drives the contact card, its settings, the blacklist and the user's own chat settings through
 * the running app. A test opens a page on a seeded chat service, acts through the texts on it, and
 * then checks the page, the calls sent or the state saved in the sandbox. Failures that must meet
 * a page's opening calls are set up in prepare; those meant for a tap are set up after the page is
 * open.
 */
import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { accountStateOf } from '../../../sandbox/services/chat/store'
import { isShown, settle, toasts } from '../../support/app'
import { nextCall, refuseOnce } from '../../support/presets'
import { chatCalls } from '../conversation/support'
import { openChatPage } from './support'

/**
 * Hidden buttons are left out, and the order is that of the document, so the card tests also fail
 * on an extra or misplaced button.
 */
const buttons = () =>
  [...document.querySelectorAll('main button')].filter(isShown).map(button => button.textContent!.trim())
/**
 * Throws while no switch is shown, which lets vi.waitFor retry it until the page has loaded.
 */
const isSwitchOn = () => screen.getAllByRole('switch').find(isShown)!.getAttribute('aria-checked') === 'true'
const friendButtons = ['设置备注和标签', '朋友圈', '设置', '查找聊天记录', '投诉', '发消息']

// The first two rows expect the same buttons: it is the user's own side of the friendship that
// counts, not whether it is returned.
test.each([
  ['a mutual friend', 'users_3002', friendButtons],
  ['somebody whom only the user has as a friend', 'users_3003', friendButtons],
  ['somebody who has only the user as a friend', 'users_3004', ['添加到通讯录']],
  ['a stranger on the blacklist', 'users_3005', ['朋友圈', '设置', '添加到通讯录']],
])('the card of %s', async (_, account, expected) => {
  await openChatPage(`chat/mail/userinfo?imAccount=${account}`)
  await vi.waitFor(() => expect(buttons()).toEqual(expected))
})

// Without the friend check there is no card to show, only the error. The blacklist and the friend
// record are less vital: when they are refused, the message button or the nickname still appears.
test.each([
  ['an unknown account', 'users_999999', '', '获取好友关系失败'],
  ['a refused check', 'users_3002', 'checkFriend', '获取好友关系失败'],
  ['a refused blacklist', 'users_3002', 'getBlacklist', '发消息'],
  ['a refused friend record', 'users_3002', 'getFriendProfile', 'Sunny晴天'],
])('the card after %s', async (_, account, refused, text) => {
  const { see } = await openChatPage(`chat/mail/userinfo?imAccount=${account}`, {
    prepare: () => refused && nextCall(refused, { code: 403, times: 0 }),
  })
  await see(text)
})

test('the user id for the moments is asked for on opening, silently, and again only after a failure', async () => {
  const { see, tap, at, sentTo } = await openChatPage('chat/mail/userinfo?imAccount=users_3002', {
    prepare: () => refuseOnce('im/parseAccount', '用户不存在'),
  })
  await see('发消息')
  await settle()
  // Settling first gives a late toast time to appear, so the empty list really shows that the
  // refusal was silent.
  expect([sentTo('im/parseAccount').length, toasts()]).toEqual([1, []])
  await tap('朋友圈')
  await at('find/momentsUser/momentsUser?id=3002')
  // One call from opening the page and one from the tap, which had no id to reuse after the
  // refusal.
  expect(sentTo('im/parseAccount')).toHaveLength(2)
})

test('a second edit starts from the remark as it now is, and an empty one clears it', async () => {
  const { see, gone, tap, type, back } = await openChatPage('chat/mail/userinfo?imAccount=users_3002')
  await see('昵称：Sunny晴天')
  await tap('设置')
  await tap('设置备注')
  // An "&" would cut the remark short if it were put into an address without escaping.
  await type('备注名', '王姐&房东')
  await tap('完成')
  await see('设置成功')
  // This row belongs to the settings page, so seeing it means that the remark page has been left.
  await see('加入黑名单')
  await see('王姐&房东')
  await tap('设置备注')
  // Finding the field by its value proves that the second edit starts from the saved remark, not
  // from the one the page was first opened with.
  const field = await screen.findByDisplayValue<HTMLInputElement>('王姐&房东')
  field.value = ''
  // Assigning to value fires no event, so the input event is sent by hand for the page to notice
  // the empty field.
  field.dispatchEvent(new Event('input'))
  await tap('完成')
  await see('加入黑名单')
  back()
  await see('Sunny晴天')
  // The separate nickname line is shown beside a remark; with the remark cleared, the nickname is
  // the name itself.
  await gone(/昵称：/)
})

test('the blacklist switch goes back after a refusal, and takes the rows of a friend with it', async () => {
  const { see, gone, tap } = await openChatPage('chat/mail/set?imAccount=users_3002')
  // Set after opening, so that the first tap meets the refusal and the second tap goes through.
  nextCall('addToBlacklist', { code: 403, msg: '黑名单已满' })
  await tap('加入黑名单')
  await see('黑名单已满')
  expect(isSwitchOn()).toBe(false)
  await tap('加入黑名单')
  await gone('删除')
  expect([isSwitchOn(), accountStateOf('users_1').blocked.has('users_3002')]).toEqual([true, true])
})

test('deleting a friend asks first, removes both directions and leads to the chat tab', async () => {
  const { see, tap, at } = await openChatPage('chat/mail/set?imAccount=users_3002')
  await tap('删除')
  await see('确认删除该好友吗')
  await tap('确定')
  await see('删除好友成功')
  await at('tabBar/chatNew')
  // Looks from the other account's side, since removing only the user's own entry would leave this
  // one behind.
  expect(accountStateOf('users_3002').friends.has('users_1')).toBe(false)
})

test('a blacklist of 81 is read in two batches', async () => {
  const { see } = await openChatPage('chat/mail/blackList', { as: '13800003001' })
  await see('没有更多了')
  expect(document.querySelectorAll('main [role=button]')).toHaveLength(81)
  // A batch holds 80 accounts, so 81 is the smallest number that needs a second call: 80 and 1.
  expect(chatCalls('getUserProfile')).toHaveLength(2)
})

test('the people read so far stay when the rest of the blacklist is refused', async () => {
  await openChatPage('chat/mail/blackList', {
    as: '13800003001',
    prepare() {
      // The presets meet the calls in order: the batch of 80 is delayed and the one with the last
      // account is refused, which leaves 80 rows.
      nextCall('getUserProfile', { does: 'delay' })
      refuseOnce('getUserProfile', '读取失败')
    },
  })
  await vi.waitFor(() => expect(chatCalls('getUserProfile')).toHaveLength(2))
  await settle()
  expect(document.querySelectorAll('main [role=button]')).toHaveLength(80)
  expect(toasts()).toEqual([])
})

test('the verification switch writes what it shows', async () => {
  const { tap } = await openChatPage('chat/mail/moreSet')
  await vi.waitFor(() => expect(isSwitchOn()).toBe(true))
  await tap('添加我为好友需验证')
  // A switch that is off means that anybody may add the user, so the saved type and the shown
  // state are checked as a pair.
  await vi.waitFor(() => expect(accountStateOf('users_1').allowType).toBe('ALLOW_TYPE_ALLOW_ANY'))
  expect(isSwitchOn()).toBe(false)
})

test('after a lost reply the switch shows what the service has saved', async () => {
  const { tap } = await openChatPage('chat/mail/moreSet')
  await vi.waitFor(() => expect(isSwitchOn()).toBe(true))
  // The service carries out the change but its answer never arrives, so the page can't tell from
  // this call whether it was saved.
  nextCall('updateMyProfile', { does: 'lost' })
  // Only setTimeout is faked, and it keeps moving with real time, so that the waits inside tap
  // still end.
  vi.useFakeTimers({ toFake: ['setTimeout'], shouldAdvanceTime: true })
  await tap('添加我为好友需验证')
  await vi.advanceTimersByTimeAsync(15_000)
  vi.useRealTimers()
  await settle()
  expect([accountStateOf('users_1').allowType, isSwitchOn()]).toEqual(['ALLOW_TYPE_ALLOW_ANY', false])
})

test('the own code is saved with a long press', async ({ onTestFinished }) => {
  // doMock isn't hoisted and affects only later imports, so it must come before the page is
  // opened. The stub puts the encoded text into the path, where the last check can read it.
  vi.doMock('@/common/share/canvas', () => ({ drawCode: async (text: string) => `blob:${text}` }))
  onTestFinished(() => void vi.doUnmock('@/common/share/canvas'))
  const { choose, see, asked } = await openChatPage('chat/mail/userCode')
  await screen.findByAltText('我的二维码')
  await choose('山有木兮', '保存到手机', 'button')
  await see('保存成功')
  expect(asked.at(-1)).toEqual({ kind: 'saveToAlbum', fields: { path: 'blob:{"s":"user","id":1}' } })
})

test('the customer service answers', async () => {
  const { tap, type, see } = await openChatPage('chat/mail/kefu')
  await tap('客服小岫')
  await type('说点什么…', '你好')
  await tap('发送')
  await see(/订单和售后的问题都可以问我/)
})
