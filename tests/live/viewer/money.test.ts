/*
 * Follows money through a live room: gifts paid with coins, coins bought from the balance,
 * rewards, and the anchor's packets. The tests act on the page and then check the sandbox's
 * accounts, which count in hundredths, so 500 coins are 50,000. Many of them delay, lose or break
 * the answer to a payment, because a payment may have succeeded without the app knowing; it must
 * then be neither repeated nor called a failure. openPanel starts from a joined room and waits for
 * the coin balance.
 */
import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { amountError, giftCountError } from '@/areas/live/viewer/gifts/amounts'
import { people } from '../../../sandbox'
import { livePackets, sendLivePacket } from '../../../sandbox/areas/live/money/packets'
import { groupOf } from '../../../sandbox/areas/live/rooms'
import { ledger } from '../../../sandbox/core/money'
import { claimPacket } from '../../../sandbox/core/packets'
import { groups } from '../../../sandbox/services/chat/store'
import { isAt } from '../../support/address'
import { restartApp } from '../../support/app'
import { owned } from '../../support/balances'
import { holdReply } from '../../support/holdReply'
import { loseReply, nextCall } from '../../support/presets'
import { typePassword } from '../../support/steps'
import { openRoom, stranger } from './support'

async function openPanel() {
  const app = await openRoom()
  await app.tap('送礼')
  await app.see('澄币:500')
  return app
}

/** How many rows of the room's chat have this text. */
const linesAbout = (text: string) => document.querySelector('[role=log]')!.textContent.split(text).length - 1

// An unfinished decimal such as "1." gets the general error, while "1.234" and "1e3" get the one
// about two decimals.
test.each([
  ['0.01', undefined],
  ['12', undefined],
  ['', '请输入正确的数量'],
  ['0', '请输入正确的数量'],
  ['-3', '请输入正确的数量'],
  ['1.', '请输入正确的数量'],
  ['1.234', '充值数额最多到小数点后两位'],
  ['1e3', '充值数额最多到小数点后两位'],
])('the amount "%s": %s', (text, error) => expect(amountError(text)).toBe(error))

// 999999 is the highest count allowed; one more is too many. An empty field has an error of its
// own, apart from that for fractions and letters.
test.each([
  ['999999', undefined],
  ['1000000', '输入的数量过多'],
  ['', '输入数量必须大于0'],
  ['1.5', '请输入正确的数量'],
  ['x', '请输入正确的数量'],
])('the gift count "%s": %s', (text, error) => expect(giftCountError(text)).toBe(error))

describe('gifts', () => {
  test('a gift is bought once on a slow line, and its coins reach the anchor', async () => {
    const app = await openPanel()
    // The anchor may have earned before, so only the difference counts.
    const earned = owned(1701, 'promotion')
    await app.tap('玫瑰')
    await app.press('礼物数量')
    await app.type('请输入打赏数量', '3')
    await app.tap('确定')
    // While the answer is held back, the button is clicked again, and once more right after the
    // delivery. Three roses cost 300 hundredths, so 50,000 becomes 49,700; a repeated purchase
    // would take another 300.
    const reply = holdReply('live/sendGift')
    await app.tap('赠送')
    await app.skip(1000)
    const button = await app.see('赠送')
    await user.click(button)
    await reply.deliver()
    button.click()
    await app.see('x3')
    expect([owned(1, 'coin'), owned(1701, 'promotion') - earned]).toEqual([49_700, 300])
  })

  test('what the coins do not cover is not sent', async () => {
    const app = await openPanel()
    // The rocket costs more than the 500 coins, so it is not even selected and the next tap asks
    // for a gift. A crown costs 100 and can be selected, but six of them need 600.
    await app.tap('火箭')
    await app.see('澄币不足，请先充值')
    await app.tap('赠送')
    await app.see('请先选择礼物')
    await app.tap('皇冠')
    await app.press('礼物数量')
    await app.type('请输入打赏数量', '6')
    await app.tap('确定')
    await app.tap('赠送')
    await app.see('澄币不足请先充值')
    expect(app.sentTo('live/sendGift')).toEqual([])
  })

  test('after a lost answer a gift is not repeated, and the room sees it once the balance proves it', async () => {
    const app = await openPanel()
    // The gift is paid, only the answer is lost. The fall from 500 to 400 coins, read when the
    // panel opens again, is the proof upon which the room gets its line.
    loseReply('live/sendGift')
    await app.tap('皇冠')
    await app.tap('赠送')
    await app.see('没有收到支付结果，可能已经成功，请以余额为准')
    await app.gone('赠送')
    await app.skip(1100) // the panel stays closed for impatient taps
    await app.tap('送礼')
    await app.see('澄币:400')
    await app.skip()
    expect(linesAbout('送出皇冠')).toBe(1)
  })

  test('a paid gift shows at once although the chat fails, reaches the room at the next try, and is no failure', async () => {
    const app = await openPanel()
    await app.tap('玫瑰')
    nextCall('sendMessage', { code: 500 })
    await app.tap('赠送')
    await vi.waitFor(() => expect(linesAbout('送出玫瑰')).toBe(1))
    // The page shows the line before the chat has it, so the sandbox's own messages are checked
    // for its arrival.
    const room = groups().get(groupOf(app.live))!
    await vi.waitFor(() => expect(JSON.stringify(room.messages.map(({ element }) => element))).toContain('送出玫瑰'))
    await app.skip(1000)
    expect([linesAbout('送出玫瑰'), document.body.textContent.includes('发送失败')]).toEqual([1, false])
  })

  test('gifts that come while the ranking is being read make it ask once more', async () => {
    const app = await openRoom()
    const reply = holdReply('live/getTopList')
    for (let sent = 0; sent < 5; sent++) app.line('gift', { giftName: '送出玫瑰', userId: 1711, count: 1 }, stranger)
    await app.skip()
    await reply.deliver()
    await app.skip()
    // Five gifts must not cause five requests: while one is being answered, the later gifts are
    // gathered into a single further one.
    expect(app.sentTo('live/getTopList')).toHaveLength(3)
  })
})

describe('coins and rewards', () => {
  test('a hundredth of a coin can be bought, and the gift panel comes back', async () => {
    const app = await openPanel()
    await app.tap('充值')
    await app.tap('自定义')
    await app.type('输入澄币数量', '0.01')
    await app.tap('确定')
    await typePassword()
    await app.see('充值成功')
    await app.see('澄币:500.01')
    // The balance was 52,000 hundredths, and 0.01 coin costs one of them.
    expect(owned(1, 'balance')).toBe(51_999)
  })

  test.each([
    ['delay', '打赏成功'],
    ['http502', '没有收到支付结果，可能已经成功，请以余额为准'],
    ['noCode', '没有收到支付结果，可能已经成功，请以余额为准'],
  ] as const)('a reward whose answer meets "%s" is paid and seen once: %s', async (does, text) => {
    const app = await openPanel()
    nextCall('live/giveRedbag', { does })
    await app.tap('打赏')
    await app.tap('6.66元')
    await typePassword()
    await app.see(text)
    await app.gone('红包打赏')
    await app.skip()
    expect(linesAbout('打赏6.66元红包')).toBe(1)
    // The whole ledger is compared, so a second payment would show as extra rows.
    expect(ledger.all.map(({ user, amount }) => [user, amount])).toEqual([
      [1, -666],
      [1701, 666],
    ])
  })

  test('after a lost answer coins ask first in any room, and rewards are not concerned', async () => {
    const app = await openPanel()
    loseReply('live/chengCoinRecharge')
    await app.tap('充值')
    await app.tap('¥6')
    await typePassword()
    await app.see('没有收到支付结果，可能已经成功，请以余额为准')
    await app.tap('确定')
    // The doubt concerns buying coins, so a reward goes straight to the password.
    await app.tap('打赏')
    await app.tap('6.66元')
    await app.see('请输入支付密码')
    // The doubt must outlast a restart and hold in another room as well.
    const other = await restartApp('#/pages/Live/play?liveId=2703')
    for (const text of ['送礼', '充值', '¥6']) await other.tap(text)
    await other.see('上次支付可能已经成功，仍要再次支付吗？')
  })

  test("the live's end waits until a payment has told its outcome", async () => {
    const app = await openPanel()
    const reply = holdReply('live/giveRedbag')
    await app.tap('打赏')
    await app.tap('6.66元')
    await typePassword()
    await app.skip(1000)
    // The live ends while the payment is still open. Its notice must wait, or it would cover the
    // outcome.
    app.line('stop')
    await app.skip()
    expect(screen.queryByText('直播已结束')).toBeNull()
    await reply.deliver()
    await app.see('打赏成功')
    await app.see('直播已结束')
  })
})

describe("the anchor's packets", () => {
  test('an announced packet is grabbed; its icon then leads to the detail', async () => {
    const app = await openRoom()
    // There is one share, so the viewer gets all 500: 52,000 becomes 52,500.
    const { id } = sendLivePacket(app.live, 500, 1)
    app.line('live_reabag')
    await app.tap('开')
    await isAt(`Live/redbagDetail?id=${id}`)
    expect(owned(1, 'balance')).toBe(52_500)
    app.back()
    await app.press('直播间红包')
    await isAt(`Live/redbagDetail?id=${id}&type=0`)
  })

  test("each packet stays for its own 20 s, and a PK packet doesn't take the icon", async () => {
    const app = await openRoom(2703)
    // The second packet comes 12 s after the first. At 24 s the first one's 20 s are over, and the
    // second must still be there; 8 s later its own time is up. The icon then leads to the room's
    // older, expired packet.
    for (let round = 0; round < 2; round++) {
      sendLivePacket(app.live, 100, 2, true)
      app.line('live_reabag_pk')
      await app.skip(12_000)
    }
    await app.see('开')
    await app.skip(8000)
    await app.gone('开')
    await app.press('直播间红包')
    await app.see('该红包已超过24小时')
  })

  test('the packet after an expired one has its link again', async () => {
    const app = await openRoom(2703)
    await app.press('直播间红包')
    await app.see('该红包已超过24小时')
    await app.gone('查看领取详情')
    sendLivePacket(app.live, 100, 1)
    // Another user takes the only share before the packet is announced, so the viewer finds it
    // empty. The detail link, hidden for the expired packet, must be back.
    claimPacket(livePackets.all.at(-1)!, people.get(2)!)
    app.line('live_reabag')
    await app.tap('开')
    await app.see('手慢了，红包派完了')
    await app.see('查看领取详情')
  })
})
