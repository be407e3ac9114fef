/*
 * Drives the older chat pages against the sandbox: the user card, a group application, the log of
 * requests and the transfer of points. A test opens one page by its address, acts through the
 * helpers that openChatPage returns, and then compares the texts on screen, the requests that
 * sentTo recorded, or the sandbox's own store. Refused and lost replies are queued with nextCall
 * and loseReply before the tap that uses them, so the order of those steps matters.
 */
import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { askToBeFriends } from '../../../sandbox/services/chat/friends'
import { accountStateOf, groups } from '../../../sandbox/services/chat/store'
import { pause } from '../../support/app'
import { owned } from '../../support/balances'
import { loseReply, nextCall } from '../../support/presets'
import { typePassword } from '../../support/steps'
import { openChatPage } from '../contacts/support'

describe('the older user card', () => {
  test.each([
    ['it is sent', () => {}, '好友申请已发送', true],
    ['the chat service refuses', () => nextCall('addFriend', { code: 403, msg: '对方拒收' }), '对方拒收', false],
    ['the host refuses', () => nextCall('chat_user/applyfriends', { code: 403, msg: '太频繁' }), '太频繁', false],
    [
      'the other has asked first',
      () => askToBeFriends('users_3001', 'users_1'),
      '对方已申请加您为好友，快去通知里面确认吧',
      false,
    ],
  ])('a request from a live room: %s', async (_, prepare, text, isWaiting) => {
    const app = await openChatPage('chat/addressBook/userInfo?type=1&flag=1&username=users_3001', { prepare })
    await app.see('门卫老赵')
    await app.tap('添加好友')
    await app.see(text)
    // The host is asked exactly once in all four cases, even when the chat service is the one that
    // refuses.
    expect(app.sentTo('chat_user/applyfriends')).toEqual([{ apply_friend_id: '3001', remarks: '来源于直播' }])
    expect(accountStateOf('users_3001').requests.has('users_1')).toBe(isWaiting)
  })

  test('a refused remark leaves the old one, and its text is there for the next try', async () => {
    const { see, tap } = await openChatPage('chat/addressBook/userInfo?type=4&username=users_3002')
    await see('备注:房东王姐')
    nextCall('chat_group/editNickName', { code: 403, msg: '含有敏感词' })
    await tap('备注')
    await user.type(await screen.findByLabelText('备注修改'), '姐')
    await tap('确定')
    await see('含有敏感词')
    await see('备注:房东王姐')
    await pause()
    await tap('备注')
    // Nothing is typed this time, as the refused text is still in the field. The earlier 姐 was
    // added to the old remark 房东王姐, so confirming as it stands yields 房东王姐姐.
    await tap('确定')
    await see('修改成功')
    await see('备注:房东王姐姐')
    expect(accountStateOf('users_1').friends.get('users_3002')!.remark).toBe('房东王姐姐')
  })

  test('a friend whom the host doesn’t know is deleted all the same', async () => {
    const { tap, at } = await openChatPage('chat/addressBook/userInfo?type=4&username=users_2')
    nextCall('chat_user/delfriends', { code: 403, msg: '该用户暂无好友' })
    await tap('删除好友')
    await tap('确定')
    await at('tabBar/index')
    // The host's refusal must not stop the deletion: the friend goes, and the conversation stays
    // in the store but is no longer listed.
    const { friends, participants } = accountStateOf('users_1')
    expect([friends.has('users_2'), participants.get('C2Cusers_2')!.isListed]).toEqual([false, false])
  })
})

test('a request to join a group that waits for approval counts as sent', async () => {
  const app = await openChatPage('chat/addressBook/addApplication?type=2&username=20001', { as: '13800003001' })
  await app.type('请输入申请理由', '新邻居')
  await app.tap('发送')
  await app.see('入群申请已发送')
  expect(groups().get('20001')!.group!.applications.get('users_3001')?.applyMessage).toBe('新邻居')
})

test('the log pages through the groups’ requests, and deletes with the action of its tab', async () => {
  const { tap, see, scrollDown, sentTo } = await openChatPage('chat/addressBook/notice')
  const expectRows = (count: number) =>
    vi.waitFor(() => expect(screen.getAllByText(/^申请加入苍山徒步小队：/)).toHaveLength(count))
  await tap('群聊')
  await expectRows(15)
  await scrollDown()
  await expectRows(17)
  await scrollDown()
  await see('没有更多了')
  await user.click(screen.getAllByText('删除')[0]!)
  // Taking one of 17 rows away would leave 16; a count of 15 means that the list is back to its
  // first page.
  await expectRows(15)
  expect(sentTo('chat_group/delUnionApply')).toEqual([{ id: '36' }])
})

describe('a transfer of points', () => {
  const points = (id: number) => owned(id, 'points')
  async function startTransfer(amount: string, as?: string) {
    const app = await openChatPage('chat/integral/integral?chatUsername=users_2', as ? { as } : {})
    await app.see('剩余积分：3000')
    // An empty amount leaves the box untouched, which is the first case below.
    if (amount) await app.type('请输入数量', amount)
    await app.tap('确定转赠')
    return app
  }

  test.each([
    ['', '请输入转赠数量'],
    ['0', '转赠数量需为正整数'],
    ['007', '转赠数量需为正整数'],
    ['1.5', '转赠数量需为正整数'],
  ])('the amount "%s": %s', async (amount, text) => {
    const { see, gone } = await startTransfer(amount)
    await see(text)
    await gone(/无法撤回/)
  })

  test('more than the balance offers a top-up of the rest', async () => {
    // 3001 against a balance of 3000 lacks 1, which becomes num=1 in the address.
    const { tap, at } = await startTransfer('3001')
    await tap('去充值')
    await at('integral/recharge?num=1')
  })

  test('a balance that could not be read offers no top-up', async () => {
    // startTransfer can't be used here, as it waits for a balance of 3000. With the balance
    // unknown, 20 can't be called too much, so the transfer goes on to its question.
    const prepare = () => loseReply('user_money/getUserMoneyInfo')
    const { see, tap, type } = await openChatPage('chat/integral/integral?chatUsername=users_2', { prepare })
    await see('剩余积分：-')
    await type('请输入数量', '20')
    await tap('确定转赠')
    await see(/无法撤回/)
  })

  test('a missing password is noticed before the last question', async () => {
    const { see } = await startTransfer('5', '13800000006')
    await see('你还没有设置提现密码,是否去设置？')
  })

  test('the whole balance goes to the receiver, after a wrong password', async () => {
    const app = await startTransfer('3000')
    await app.tap('确定')
    await typePassword('222222')
    await app.see('支付密码错误')
    await pause()
    // The six wrong digits are still entered, so they are removed one by one before the right ones
    // are typed.
    for (let left = 6; left > 0; left--) await app.press('删除')
    await typePassword()
    await app.at('tabBar/index')
    // The receiver held 3000 as well: 3000 - 3000 = 0 and 3000 + 3000 = 6000.
    expect([points(1), points(2)]).toEqual([0, 6000])
  })

  test('a lost answer reads the balance again and repeats nothing', async () => {
    const app = await startTransfer('100')
    loseReply('transfer/integralSubmit')
    await app.tap('确定')
    await typePassword()
    await app.see('没有收到支付结果，可能已经成功，请以剩余积分为准')
    // The host did book the transfer, 3000 - 100 = 2900, and just its reply was lost. Sending it
    // again would take the points twice, hence the check for a single request.
    await app.see('剩余积分：2900')
    expect(app.sentTo('transfer/integralSubmit')).toEqual([{ receive_id: '2', amount: '100', pay_password: '111111' }])
  })
})
