import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import type { CampGroup } from '@/areas/community/api'
import { isShown, openApp, settle } from '../support/app'
import { changeReplyOnce } from '../support/changeReply'
import { holdReply } from '../support/holdReply'
import { loseReply, refuseOnce } from '../support/presets'
import { pullDown } from '../support/steps'
import { expectLastSent, goToMidJune, member, open, pickDay, rows, search } from './support'

beforeEach(goToMidJune)

describe('the class', () => {
  const action = 'study_class/userIndex'

  test('applies its sheet whole or not at all', async () => {
    const app = await open('class')
    await app.see('总人数：302')
    await app.tap('筛选')
    await app.press('远山二班', 'radio')
    await app.press('升序', 'radio')
    await pickDay(app, '终止时间', 2024)
    await app.tap('确定')
    await app.see('请选择起始时间')
    expect(app.sentTo(action)).toEqual([
      { page: '1', class_id: '', range_class_at: '', keyword: '', order: 'score,desc' },
    ])

    await pickDay(app, '起始时间', 2025)
    await app.tap('确定')
    const range_class_at = '2025-06-18,2024-06-18'
    await expectLastSent(app, action, { class_id: '2', order: 'class_at,asc', range_class_at })
    await app.see('暂无数据')
  })

  test('sends a word that wasn’t searched for with page 1 only', async () => {
    const app = await open('class')
    await app.see('总人数：302')
    await app.type('搜索', '周小满')
    await app.scrollDown()
    await expectLastSent(app, action, { page: '2', keyword: '' })
    await pullDown()
    await app.see('总人数：1')
    expect(rows()).toEqual([expect.stringMatching(/^周小满\d+分班级：启航一班入班日期：[\d-]{10}$/)])
  })

  test('doesn’t pass off a head that was lost as 0 points', async () => {
    const app = await open('class', { prepare: () => loseReply('study_class/home') })
    await app.tap('我的积分没有加载出来，点击重试')
    await app.see('启航一班')
    await app.gone('我的积分没有加载出来，点击重试')
  })
})

test('the card in the chat leads to the partner camps, where a member with a `name` is no group', async () => {
  const app = await openApp('#/pages/chat/chat/chat?username=users_2', { as: member })
  await app.see('太感谢了！')
  await user.click(screen.getAllByText('合伙人成长营积分').find(isShown)!)
  changeReplyOnce('partner_camp/userIndex', ({ data: [group] }: { data: CampGroup[] }) => ({
    count: 1,
    data: [{ ...group, user_list: [{ ...group!.user_list[0], name: '实名', nickname: '昵称' }] }],
  }))
  await app.tap('第六期合伙人成长营')
  await app.see('总计：1位')
  expect(rows()).toEqual([expect.stringMatching(/组积分: \d+/), expect.stringMatching(/^昵称\d+分/)])
})

test('a partner camp comes in one reply and is drawn as it is scrolled', async () => {
  const action = 'partner_camp/userIndex'
  const app = await open('partnerList')
  await app.tap('第五期合伙人成长营')
  await app.see('总计：62位')
  expect(rows()).toHaveLength(20)
  await vi.waitFor(async () => {
    await app.scrollDown()
    expect(rows()).toHaveLength(62 + 6)
  })
  expect(app.sentTo(action)).toEqual([{ camp_id: '2', keyword: '', status: '' }])

  // The status 0 is a choice like any other, and a reply that it overtakes is dropped.
  const earlier = holdReply(action)
  await search(app, '搜索', '13')
  await earlier.handled
  await app.tap('筛选')
  await app.press('已退营', 'radio')
  await app.tap('确定')
  await expectLastSent(app, action, { status: '0', keyword: '13' })
  await settle()
  await earlier.deliver()
  await app.scrollDown()
  expect(new Set(rows().map(row => /积分: |已退营$/.exec(row)?.[0]))).toEqual(new Set(['积分: ', '已退营']))
})

test('the hundred-day camp keeps its choice by key, and falls back to all when it is gone', async () => {
  const action = 'troop_camp/userIndex'
  const offer = (...ids: number[]) =>
    changeReplyOnce('troop_camp/home', (home: object) => ({
      ...home,
      camp_list: ids.map(id => ({ id, name: `第${id}期` })),
    }))
  const app = await open('train')
  await app.see('总计：259位')
  await app.tap('筛选')
  await app.press('百日营第三期', 'radio')
  await vi.waitFor(() => expect(rows()[0]).toMatch(/百日营第三期入营日期：\d{4}年\d\d月\d\d日$/))

  offer(3, 1)
  await pullDown()
  await settle()
  await expectLastSent(app, action, { camp_id: '3' })
  offer(1)
  await pullDown()
  await app.see('总计：259位')
})

describe('the community', () => {
  const action = 'community_integral/top'

  test('asks for its list only after its head', async () => {
    const app = await open('shequn', { prepare: () => refuseOnce('community_integral/home', '系统繁忙') })
    await app.see('系统繁忙')
    expect(app.sentTo(action)).toEqual([])
    const best = { day_top_user: [], month_top_user: { nickname: '月冠军' }, year_top_user: null }
    changeReplyOnce('community_integral/home', (home: object) => ({ ...home, ...best }))
    await app.tap('重新加载')
    expect((await app.see('月冠军')).closest('.van-swipe__track')!.children).toHaveLength(1)
    await vi.waitFor(() => expect(rows()).toHaveLength(20))
    expect(app.sentTo(action)).toHaveLength(1)
  })

  test('compares its bounds as numbers, sends whole days, and drops a kind that is gone', async () => {
    const app = await open('shequn')
    await vi.waitFor(() => expect(rows()).toHaveLength(20))
    await app.tap('筛选')
    await app.tap('全部')
    await app.press('邀请好友', 'radio')
    await app.type('起始积分', '10')
    await app.type('结束积分', '9')
    await pickDay(app, '起始时间', 2020)
    await app.tap('确定')
    await app.see('起始积分不得大于结束积分')
    await app.type('结束积分', '100')
    await app.type('起始积分', '9')
    await app.tap('确定')
    await app.see('请选择终止时间')
    await pickDay(app, '终止时间', 2021)
    await app.tap('确定')
    await expectLastSent(app, action, {
      event: 'invite',
      amount_range: '9,100',
      order: 'amount,desc',
      start_at: '2020-06-18 00:00:00',
      end_at: '2021-06-18 23:59:59',
    })

    changeReplyOnce('community_integral/home', (home: object) => ({ ...home, event_list: [] }))
    await pullDown()
    expect(app.sentTo(action).map(({ event }) => event)).toEqual(['', 'invite', ''])
    await app.tap('筛选')
    await app.see('全部')
  })
})
