/*
 * Plays the anchor's tools against the sandbox: red packets, description and scope, notice, goods,
 * sign-in, mutes, black list and private messages. Two tables and a loop call the packet form's
 * pure functions directly; the other tests open the page, drive it by its visible texts, and then
 * compare sandbox state with the lines and signals that reached the room or a user. A lost,
 * refused or held answer is arranged before the tap that sends its call, since a preset applies to
 * calls still to come.
 */
import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { cleanAmount, cleanCount, problemOf } from '@/areas/live/anchor/packetForm'
import { presets } from '../../../sandbox'
import { blackListed, muted } from '../../../sandbox/areas/live/audience'
import { sendLine, sendSignal } from '../../../sandbox/areas/live/lines'
import { giveReward } from '../../../sandbox/areas/live/money/gifts'
import { groupOf, roomOf } from '../../../sandbox/areas/live/rooms'
import { balanceOf } from '../../../sandbox/core/money'
import { accountOf, sendAs } from '../../../sandbox/services/chat'
import { custom } from '../../../sandbox/services/chat/elements'
import { isAt } from '../../support/address'
import { holdReply } from '../../support/holdReply'
import { loseReply, nextCall } from '../../support/presets'
import { typePassword } from '../../support/steps'
import { goLive, openAnchorPage, person, signals } from './support'

// An amount is cut after two decimals, not rounded, and a comma counts as a point. A trailing
// point stays, so that decimals can still be typed after it. The whole balance is allowed, but one
// cent more empties the text instead of lowering it to 520.
test.each([
  ['12.345', '12.34'],
  ['12a', '12'],
  ['1..', '1.'],
  ['1,5', '1.5'],
  ['520', '520'],
  ['520.01', ''],
])('with a balance of 520 the amount %s becomes "%s"', (typed, text) =>
  expect(cleanAmount(typed, '520.00').text).toBe(text),
)

// Decimals are dropped first, so 0.5 becomes 0, which is no count and leaves the field empty. 1000
// is the highest count; 1001 is emptied, not lowered to 1000.
test.each([
  ['3.7', '3'],
  ['0.5', ''],
  ['1000', '1000'],
  ['1001', ''],
])('the count %s becomes "%s"', (typed, text) => expect(cleanCount(typed).text).toBe(text))

// A packet needs at least one cent for each share: 10.00 is enough for 1000 shares, 9.99 is not.
// Going through every count catches errors of binary fractions: 0.29 * 100 gives
// 28.999999999999996, so a check that multiplies without rounding would refuse 29 shares of a
// cent.
test('every exact share of a cent can be sent, and nothing below', () => {
  for (let count = 1; count <= 1000; count++) {
    expect(problemOf((count / 100).toFixed(2), String(count))).toBeUndefined()
    expect(problemOf(((count - 1) / 100).toFixed(2), String(count))).toBeTruthy()
  }
})

// Both cases expect the same payment and the same announcement; they differ in what the anchor is
// told. A lost answer must not be shown as a failure, because the money has already left the
// balance.
test.each([
  ['an answer', undefined, '红包发送成功'],
  ['a lost answer', 'http502', '没有收到支付结果，可能已经成功，请以余额为准'],
] as const)('with %s a packet is paid once and announced once', async (_, does, text) => {
  const app = await goLive()
  // Without a preset the call is answered as usual, so the first case leaves it alone.
  if (does) nextCall('live/sendRedbag', { code: 403, does })
  await app.press('红包')
  await app.see('当前能量余额：520.00')
  await app.type('0.00', '6.6')
  await app.type('请输入红包个数', '3')
  await app.tap('发送红包')
  await typePassword()
  await app.see(text)
  await app.gone('拼手气红包')
  await screen.findByLabelText('直播间红包')
  // Balances are kept in cents: 520.00 is 52,000 and the packet of 6.6 is 660, which leaves
  // 51,340. A second payment would leave 50,680.
  expect(balanceOf(person(4), 'balance')).toBe(52_000 - 660)
  expect(app.lines('live_reabag')).toHaveLength(1)
})

// The packet is filled in as far as the password prompt and not paid, since the look of the keys
// is all that is compared between the two pages.
test.each([
  ['index', true],
  ['screenPush', false],
] as const)('%s: the keys of the pay password light up for the anchor, not for an audience', async (page, lightsUp) => {
  const app = await goLive(page)
  await app.press('红包')
  await app.type('0.00', '6.6')
  await app.type('请输入红包个数', '3')
  await app.tap('发送红包')
  await app.see('请输入支付密码')
  expect(screen.getByRole('button', { name: '7' }).classList.contains('marks-press')).toBe(lightsUp)
})

test('the description and the scope are checked, and hold for the next live', async () => {
  const app = await openAnchorPage()
  await app.tap('阿岚请你喝杯茶')
  const field = await screen.findByDisplayValue('阿岚请你喝杯茶')
  // The field already holds 7 characters, so 14 more make 21, one above the limit of 20. The
  // refused text has to stay in the field, which the pattern below checks in full.
  await user.type(field, '茶'.repeat(14))
  await app.tap('确定')
  await app.see('直播简介不得超过20字')
  await screen.findByDisplayValue(/^阿岚请你喝杯茶茶{14}$/)
  await user.clear(field)
  await user.type(field, '今晚开汤')
  await app.tap('确定')
  await app.see('今晚开汤')

  await app.more('观看范围')
  await app.tap('密码：仅输入密码用户')
  // Five digits are refused and leave the form open, so the sixth can be added without choosing
  // the scope again.
  await app.type('输入密码', '12345')
  await app.tap('保存')
  await app.see('请输入六位数密码')
  await app.type('输入密码', '123456')
  await app.tap('保存')
  await app.see('设置成功')
  // The scope is kept on the room as the one for the next live; no live has been started here.
  expect(roomOf({ id: 4 })).toMatchObject({ intro: '今晚开汤', nextScope: { scope: 3, password: '123456' } })
})

test('a new description stays in its field when 确定 is tapped while the last one is being saved', async () => {
  const app = await openAnchorPage()
  const enter = async (text: string) => {
    const field = await screen.findByRole('textbox')
    await user.clear(field)
    await user.type(field, text)
    await app.tap('确定')
  }
  await app.tap('阿岚请你喝杯茶')
  // Has to be in place before the first 确定, so that this save is still unanswered when the second
  // text is entered.
  const reply = holdReply('live_new/startUpdate')
  await enter('今晚开汤')
  await app.tap('阿岚请你喝杯茶')
  await enter('明晚开汤')
  // The second tap comes while the first save is pending. It may not close the field or drop the
  // text, and once the answer is in, the same text can be saved with another tap.
  expect(screen.getByRole('textbox')).toHaveProperty('value', '明晚开汤')
  await reply.deliver()
  await app.skip(1000)
  await app.tap('确定')
  await app.see('明晚开汤')
  expect(roomOf({ id: 4 }).intro).toBe('明晚开汤')
})

test('a saved notice reaches the room and does not offer to end the live', async () => {
  // The picture is put on the room before the page opens, so the notice has one without going
  // through an upload.
  const app = await goLive('index', { prepare: () => (roomOf({ id: 4 }).notice.picture = 'live/notice.png') })
  await app.more('直播公告')
  await app.press('启用直播间公告', 'switch')
  await app.tap('保存')
  await app.see('公告')
  // Even without an argument this moves the clock on by 150 ms, which lets the line arrive in the
  // room.
  await app.skip()
  expect(JSON.parse(app.lines('liveNotice')[0]!)).toEqual({
    isNotice: 1,
    noticeImg: expect.stringContaining('notice.png'),
  })
  // The one call is that which began the live. A second would mean that saving the notice had
  // tried to start it again.
  expect(app.sentTo('live_new/startShow')).toHaveLength(1)
})

test('the room hears of explained goods, of a changed shelf and of a sign-in, whose export opens', async () => {
  const app = await goLive()
  await app.more('签到')
  await app.tap('发起签到')
  await vi.waitFor(() => expect(app.lines('sign')).toHaveLength(1))
  await app.more('签到')
  await app.tap('- 导出签到 -')
  // While nothing has been opened yet, find gives undefined and reading its fields throws, which
  // makes waitFor try again.
  await vi.waitFor(() => expect(app.asked.find(({ kind }) => kind === 'openDocument')!.fields.url).toMatch(/\.xlsx$/))

  await app.press('商品')
  await app.press('解说')
  await app.see('解说中')
  // Taking goods off the sandbox's shelf tells the page nothing; the event published next does.
  // The item being explained is thereby gone, and its mark with it.
  roomOf({ id: 4 }).shelf.pop()
  ;(await import('@/kit/events')).publish('updateGoodes1')
  await app.gone('解说中')
  await vi.waitFor(() => expect(app.lines('goods')).toEqual(['ypjzHide', 'goods', 'goods']))
})

test('the anchor mutes who sent a line, not whom it names, and lifts it again', async () => {
  const app = await goLive()
  // The line comes from 1711 but carries the uid 1712. Muting has to go by the sending account, or
  // a viewer could get somebody else muted.
  sendAs(accountOf({ id: 1711 }), groupOf(app.live), custom('text', '假货', { uid: 1712 }))
  await app.tap(/^一只狐狸/)
  await app.tap('管理')
  await app.tap('禁言')
  await app.see('禁言成功')
  expect([muted.has(4, 1711), muted.has(4, 1712)]).toEqual([true, false])

  await app.more('直播管理')
  await app.see('已添加黑名单的用户（0）')
  await app.press('禁言', 'tab')
  await app.see('已添加禁言的用户（1）')
  // With the row gone there is no second try, so the viewer must hear of it now.
  loseReply('live_banmsg/destroy')
  await app.tap('移除')
  await app.see('已添加禁言的用户（0）')
  // The viewer gets two signals in this order, flag 3 for the mute and flag 4 for its lifting, the
  // second although the answer to the removal was lost.
  await vi.waitFor(() => expect(signals('outroom', 4, 1711)).toEqual([3, 4].map(flag => ({ flag, rid: 1004 }))))
})

test("a user's page opens over the card, also from the anchor's own in the ranking", async () => {
  const app = await goLive()
  // The gift comes from the anchor herself, which puts her first in the ranking, so the card
  // opened from there is her own.
  giveReward(app.live, app.anchor, 100)
  await app.skip(5000)
  await app.press('礼物榜第1名')
  await app.see('管理')
  await app.tap('主页')
  await isAt('video/mineVedio?id=4')
  app.back()
  await app.see('管理')
})

test('a refused black-listing ejects nobody', async () => {
  const app = await goLive()
  nextCall('user_blacklist/store', { code: 400, msg: '名单已满' })
  sendLine(app.live, person(1711), 'text', '你好')
  await app.tap(/^一只狐狸/)
  await app.tap('管理')
  await app.tap('黑名单')
  await app.see('名单已满')
  // Gives a wrongly sent signal the time to arrive; without the wait an empty list would prove
  // nothing.
  await app.skip()
  expect([blackListed.has(4, 1711), signals('outroom', 4, 1711)]).toEqual([false, []])
})

test('a private message shows with its dot, and an answer that fails is back in its field', async () => {
  const app = await goLive()
  sendSignal(person(1712), app.anchor, 'siliao', '还有货吗')
  // The dot is the button's one child element, so the count of children tells whether it is there.
  await vi.waitFor(() => expect(screen.getByRole('button', { name: '私聊' }).children).toHaveLength(1))
  await app.tap('私聊')
  await app.press('团子，有新消息')
  await app.see('还有货吗')
  // The failure is set for 99 calls, so that repeated attempts fail as well and the page has to
  // report it.
  nextCall('sendMessage', { code: 500, times: 99 })
  await app.type('发条私信', '有的')
  await app.tap('发送')
  await app.see('发送失败')
  await screen.findByDisplayValue('有的')
  // Drops what is left of those 99 failures; otherwise the next tap would fail too. The single
  // signal at the end shows that no failed attempt got through.
  presets.all.length = 0
  await app.tap('发送')
  await vi.waitFor(() => expect(signals('siliao', 4, 1712)).toEqual([{ text: '有的' }]))
})
