/*
 * Follows red packets through a conversation, from the payment to the claim. Money and message
 * travel apart: the host books the packet, while the chat service carries a card whose extension
 * records who has received it. The tests therefore compare balances and packets in the sandbox
 * with the messages delivered, and break one side at a time through refused, lost or held answers.
 * The first group sends packets through the app's form; the second plants a packet and its card
 * with withPacket and then opens it.
 */
import user from '@testing-library/user-event'
import { fireEvent, screen } from '@testing-library/dom'
import { describe, expect, test, vi } from 'vitest'
import { people } from '../../../sandbox'
import { presets } from '../../../sandbox/core/presets'
import { packets, sendPacket, type Packet } from '../../../sandbox/areas/chat/redPackets/packets'
import { claimPacket } from '../../../sandbox/core/packets'
import { balanceOf } from '../../../sandbox/core/money'
import { day } from '../../../sandbox/core/time'
import { sendAs } from '../../../sandbox/services/chat'
import { custom } from '../../../sandbox/services/chat/elements'
import { pause, settle } from '../../support/app'
import { holdReply } from '../../support/holdReply'
import { loseReply, nextCall } from '../../support/presets'
import { typePassword } from '../../support/steps'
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

type App = Awaited<ReturnType<typeof openConversation>>
const person = (id: number) => people.get(id)!
/**
 * The extension is JSON inside a string, so it is parsed before tests compare it; comparing
 * strings would depend on the order of keys.
 */
const extensionOf = ({ element }: { element: { payload: object } }) =>
  JSON.parse((element.payload as { extension: string }).extension)

describe('sending', () => {
  // Fills in the form up to the choice of payment, which is there once the balance of 520.00
  // shows. The count is left out between two people, where the form needs none.
  async function fillIn(app: App, money: string, count?: string) {
    // A test may have opened the form by its address already, and then there is no conversation
    // menu to go through.
    if (!location().includes('redbag/redbag')) await app.more('红包')
    await app.type('0.00', money)
    if (count) await app.type('填写个数', count)
    await app.press('发红包')
    await app.see('(520.00)')
  }
  async function pay(app: App, money: string, count?: string) {
    await fillIn(app, money, count)
    await app.tap('去支付')
    await typePassword()
  }

  test('a wrong password sends nothing; the right one pays from the income and posts one card', async () => {
    const app = await openConversation()
    await fillIn(app, '8.8')
    await app.tap('去支付')
    await typePassword('222222')
    await app.see('支付密码错误')
    expect(delivered()).toEqual([])
    await pause()
    // The six wrong digits are still in the field and have to be deleted before the right ones
    // fit.
    await user.keyboard('{Backspace>6/}')
    await typePassword()
    await app.see('澄岫红包，大吉大利')
    await settle()
    expect(app.sentTo('chat_gift/sendredbag').at(-1)).toMatchObject({
      to_user_id: '1402',
      money: '8.8',
      money_type: '3',
    })
    // The sandbox counts in cents, so the 8.8 of the request appears here as 880.
    expect(balanceOf(person(1401), 'promotion')).toBe(103_860 - 880)
    // A new card carries its three lists empty; opening the packet later fills one of them.
    expect(delivered().map(extensionOf)).toEqual([
      { explain: '澄岫红包，大吉大利', hasReceive: [], hasTimeout: [], hasFinish: [] },
    ])
  })

  test('the card of a group packet goes out although the user has left, and only to that group', async () => {
    const app = await openConversation()
    await app.open(addresses.group)
    await app.see('周末采茶小分...(3)')
    const reply = holdReply('redenvelopeSend')
    await pay(app, '6', '3')
    await reply.handled
    // Two steps back leave the form and the group, so the answer arrives while the other
    // conversation is on the screen. The card must follow the packet's group and not the open
    // chat.
    await (await import('@/kit/pages')).goBack(2)
    await reply.deliver()
    await vi.waitFor(() => expect(delivered(group)).toHaveLength(1))
    expect(packets.all.at(-1)).toMatchObject({ total: 600, count: 3, to: { groupId: group } })
    expect([delivered(peer), location()]).toEqual([[], addresses.single])
  })

  test('a packet goes out as it was confirmed, whatever reaches its fields behind the keypad', async () => {
    const app = await openConversation(addresses.group)
    await fillIn(app, '6', '3')
    await app.tap('去支付')
    // The event is fired directly because the keypad covers the field and a user couldn't reach
    // it. The 31 must not get into the packet of 3.
    fireEvent.input(screen.getByPlaceholderText('填写个数'), { target: { value: '31' } })
    await typePassword()
    await vi.waitFor(() => expect(packets.all.at(-1)).toMatchObject({ total: 600, count: 3 }))
  })

  test('a refused card is reported with what becomes of the money, and can be sent again without paying again', async () => {
    const app = await openConversation()
    // The payment succeeds and the chat service then refuses the card, so a packet exists that its
    // receiver can't see.
    nextCall('sendMessage', { code: 403, msg: '对方已拒收' })
    await pay(app, '5')
    await app.see('对方已拒收 未领取的红包，将在24小时后发起退款')
    await app.tap('关闭')
    await app.press('未发送')
    await app.tap('重新发送')
    await vi.waitFor(() => expect(delivered()).toHaveLength(1))
    // Sending the card again must reuse the packet already paid for; a second call here would
    // charge the user twice.
    expect(app.sentTo('chat_gift/sendredbag')).toHaveLength(1)
  })

  test('after a lost answer the user learns that nobody can open the packet, and sees the log of his balance', async () => {
    const app = await openConversation()
    // The host takes the money, as the -38.60 in the log shows, but the app never learns the
    // packet's id and so has nothing to put on a card.
    loseReply('chat_gift/sendredbag')
    await pay(app, '38.6')
    await app.see('没有收到支付结果，红包未能送达对方。如已扣款，将在24小时后退款')
    await app.tap('确定')
    await app.see('-38.60')
    expect([app.sentTo('chat_gift/sendredbag').length, delivered()]).toEqual([1, []])
  })

  test('the top-up replaces the page and asks for what is missing', async () => {
    const app = await openConversation(addresses.group)
    await fillIn(app, '550', '3')
    await app.tap('能量余额')
    await app.tap('去充值')
    // The packet of 550 exceeds the balance of 520 by 30, and that is the amount handed over.
    await vi.waitFor(() => expect(location()).toBe('#/pages/template/wallet/invest?num=30.00'))
    app.back()
    // One step back reaches the group, since the top-up took the place of the form.
    await vi.waitFor(() => expect(location()).toBe(addresses.group))
  })

  test('a page that opens before the group’s profile has come reads the number of members itself', async () => {
    const app = await openConversation(addresses.group)
    // The address says 0 members, yet the page must show the 3 it reads itself.
    await app.open(`#/pages/chat/redbag/redbag?chatUsername=${group}&type=group&c=0`)
    await app.see('本群共3人')
    await fillIn(app, '6', '3')
  })

  test('a link can’t pay the number in a shop’s account', async () => {
    const app = await openConversation()
    // A shop's account name also ends in a number, which must not be taken for a user's id; the
    // form closes again.
    await app.open('#/pages/chat/redbag/redbag?chatUsername=shop_2&type=single')
    await vi.waitFor(() => expect(location()).toBe(addresses.single))
  })
})

describe('opening', () => {
  type State = 'open' | 'claimed' | 'taken' | 'expired'

  /** A conversation with one card, 恭喜, of 10 yuan. "claimed": by its receiver or, in a group, by the user. */
  async function withPacket(place: 'single' | 'group', senderId: number, state: State = 'open', count = 1) {
    // Both are assigned inside the callback, which runs before openConversation resolves; the
    // exclamation marks tell the type checker so.
    let packet!: Packet
    let card!: ReturnType<typeof sendAs>
    // The user is 1401. He receives the packet unless he sent it to a single person; in a group he
    // counts as the receiver even of his own, so "claimed" there means claimed by him.
    const receiverId = place === 'single' && senderId === 1401 ? 1402 : 1401
    const app = await openConversation(addresses[place], () => {
      const to = place === 'group' ? { groupId: group } : { userId: receiverId }
      // The packet comes before the card because the card carries its id. The amount of 1000 is in
      // cents.
      packet = sendPacket(person(senderId), { to, total: 1000, count, currency: 'balance', greeting: '恭喜发财' })
      // For "taken" a third person empties the packet, which leaves nothing for the user.
      if (state === 'claimed' || state === 'taken') claimPacket(packet, person(state === 'taken' ? 2 : receiverId))
      // Moving the time of sending back by a day makes the packet expire without touching the
      // clock.
      if (state === 'expired') packet.sentAt -= day
      const receiver = place === 'group' ? group : `users_${receiverId}`
      card = sendAs(`users_${senderId}`, receiver, custom('redBag', packet.id, { explain: '恭喜' }))
    })
    return { ...app, packet, card }
  }

  // These states skip the popup, and the tap leads straight to the details. The last column names
  // the list of the card's extension that must then hold the user's id; a packet still waiting
  // leaves the card as it was.
  test.each([
    ['single', 1401, 'open', /等待对方领取/, undefined],
    ['single', 1401, 'claimed', /1个红包共/, 'hasFinish'],
    ['single', 1401, 'expired', /已退回/, 'hasTimeout'],
    ['single', 1402, 'claimed', /已存入能量余额可用于发红包/, 'hasReceive'],
    ['group', 1402, 'claimed', /已领取1\/1个/, 'hasReceive'],
  ] as const)('%s, from %i, %s: the details open', async (place, sender, state, text, list) => {
    const app = await withPacket(place, sender, state)
    await app.tap('恭喜')
    await app.see(text)
    expect(location()).toContain(`redId=${app.packet.id}&msgTypes=${sender === 1401 ? 1 : 2}`)
    expect(extensionOf(app.card)).toEqual({ explain: '恭喜', ...(list && { [list]: [me] }) })
    if (sender === 1401) await app.gone(/已存入/)
  })

  test.each([
    ['single', 'expired', /已超过24小时/, '已过期'],
    ['group', 'expired', /已超过24小时/, '已过期'],
    ['group', 'taken', /手慢了/, '已领完'],
  ] as const)('%s, %s: the popup says why, and the card keeps it', async (place, state, reason, label) => {
    const app = await withPacket(place, 1402, state)
    await app.tap('恭喜')
    await app.see(reason)
    await app.see(label)
    // An expired packet has given its 1000 back to the sender, while one that was taken has not.
    expect(balanceOf(person(1402), 'balance')).toBe(state === 'expired' ? 52_000 : 51_000)
    // Between two people the popup offers no way to the records, so the test ends here.
    if (place === 'single') return app.gone('查看红包记录')
    await app.tap('查看红包记录')
    await app.see(/已领取\d\/1个/)
  })

  test('impatient taps claim once; the mark outlasts two conflicts', async () => {
    const app = await withPacket('single', 1402)
    // The chat service reports a conflict twice, so the mark is written at the third attempt.
    nextCall('modifyMessage', { code: 2480, times: 2 })
    await app.tap('恭喜')
    const reply = holdReply('getredbag')
    await app.press('开红包')
    await pause()
    // This second tap falls while the claim is still held, and must not start another.
    await user.click(screen.getByLabelText('开红包'))
    await reply.deliver()
    await app.see('已存入能量余额可用于发红包')
    app.back()
    await app.see('已领取')
    expect(rows().at(-1)).toBe('你领取了顾清和的红包')
    expect(app.sentTo('chat_gift/getredbag')).toHaveLength(1)
    expect(balanceOf(person(1401), 'balance')).toBe(53_000)
    expect(extensionOf(app.card).hasReceive).toEqual([me])
    // The notice of the claim is addressed to the sender of the packet.
    expect(delivered()).toMatchObject([{ receiverList: [peer] }])
  })

  // The claim and the mark are separate calls, and a failed mark must not undo the claim. Code
  // 2480 is tried again up to five times in total, whereas 2481 ends the matter at once.
  test.each([
    [2480, 5],
    [2481, 1],
  ])(
    'a mark refused with %i is tried %i times, the claim stands, and the next tap marks the card',
    async (code, tries) => {
      const app = await withPacket('group', 1401)
      // With times at 0 the refusal doesn't run out; it lasts until it is removed below.
      const refusal = nextCall('modifyMessage', { code, times: 0 })
      await app.tap('恭喜')
      await app.press('开红包')
      await app.see(/已领取1\/1个/)
      app.back()
      await app.see('，你的红包已被领完')
      await settle()
      // The packet holds one share and the user sent it himself, so the line names him as claimer
      // and adds that it is now empty.
      expect(rows().at(-1)).toBe('你领取了自己发的红包，你的红包已被领完')
      expect(chatCalls('modifyMessage')).toHaveLength(tries)
      expect(screen.queryByText('已领取')).toBeNull()
      // From here on the mark can succeed, and tapping the card again is enough to catch up on it.
      presets.remove(refusal)
      await app.tap('恭喜')
      await app.see(/已领取1\/1个/)
      app.back()
      await app.see('已领取')
    },
  )

  test.each([
    ['single', /已存入能量余额/],
    ['group', /已领取1\/1个/],
  ] as const)('%s: a claim whose answer is lost still ends with its mark and its notice', async (place, details) => {
    const app = await withPacket(place, 1402)
    // Groups and single chats claim through different calls. The host books the claim before its
    // answer turns into a 502, so the app has to find out by looking at the packet.
    nextCall(place === 'group' ? 'chat_group/redenvelopeReceive' : 'chat_gift/getredbag', { does: 'http502' })
    await app.tap('恭喜')
    await app.press('开红包')
    await app.see(details)
    app.back()
    await app.see('已领取')
    expect(rows().at(-1)).toBe('你领取了顾清和的红包')
  })

  test('a claim that never reached the host is no success', async () => {
    const app = await withPacket('single', 1402)
    const send = fetch
    // The request fails before it leaves, unlike the 502 cases where the host has acted. Other
    // requests go on to the real fetch, so the app can look and find the packet unclaimed.
    vi.stubGlobal('fetch', (url: URL, init: RequestInit) =>
      String(url).includes('getredbag') ? Promise.reject(new TypeError('Failed to fetch')) : send(url, init),
    )
    await app.tap('恭喜')
    await app.press('开红包')
    await app.see('网络异常，请检查网络')
    // Version 0 means that the card was never modified.
    expect([delivered(), app.card.version, location()]).toEqual([[], 0, addresses.single])
  })

  test('a look that is refused doesn’t hide that the claim’s answer was lost', async () => {
    const app = await withPacket('single', 1402)
    await app.tap('恭喜')
    await app.see('恭喜发财')
    nextCall('chat_gift/getredbag', { does: 'http502' })
    // The claim's answer is lost and the look that should settle the matter is refused too. The
    // user must read of the network and not of 系统繁忙, which would hide that the claim is undecided.
    nextCall('chat_gift/getInfo', { code: 0, msg: '系统繁忙' })
    await app.press('开红包')
    await app.see('网络异常，请检查网络')
  })

  test('a claim that comes too late leaves no mark and no notice', async () => {
    const app = await withPacket('group', 1402)
    await app.tap('恭喜')
    await app.see('恭喜发财')
    // The popup is already open when another person takes the last share, so the button still
    // invites a claim that the host must turn down.
    claimPacket(app.packet, person(2))
    await app.press('开红包')
    await app.see('手慢了，红包派完了')
    await settle()
    expect([delivered(group), app.card.version, location()]).toEqual([[], 0, addresses.group])
  })

  test('a claim line counts only from its claimer', async () => {
    // The notice names the packet's sender and its claimer, but any member could write these
    // names. The author of the message is what they are checked against.
    const notice = (send: string, receive: string) => custom('redTips', 1, { send, receive, sendNick: '顾清和' })
    await openConversation(addresses.single, () => {
      sendAs(peer, me, notice(peer, me))
      sendAs(peer, me, notice(peer, peer))
      sendAs(peer, me, notice(me, peer))
    })
    // The peer wrote all three notices. The first names the user as claimer and stays blank; the
    // second, about the peer's own packet, doesn't concern the user; the third has the peer
    // claiming the user's packet and is drawn.
    expect(rows()).toEqual(['', '', '顾清和领取了你的红包'])
  })
})
