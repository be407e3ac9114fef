import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { isAt } from '../support/address'
import { settle } from '../support/app'
import { refuseOnce } from '../support/presets'
import { rowOf } from '../support/steps'
import { openAsAgent, section, tapInSection } from './steps'

const home = 'cbean/cbeanNew/index'
const isDrawerOpen = () => !document.querySelector('.van-popup--right')!.matches('[style*="none"], [class*="leave"]')

describe('the community', () => {
  test('a confirmed filter holds for both tabs and their counts; an abandoned one for nothing', async () => {
    const { see, tap, press, sentTo, scrollDown, back } = await openAsAgent(home)
    await see('山有木兮')
    const allServed = (await see(/^服务成员/)).textContent

    await press('筛选')
    await tap('沉默')
    await press('业务合伙人', 'checkbox')
    await press('店主', 'checkbox')
    await tap('确定')
    await vi.waitFor(() => expect(isDrawerOpen()).toBe(false))
    expect(sentTo('share_stat/dailiIndex').at(-1)).toEqual({ page: '1', levels: '3,4', is_active: '0' })
    expect((await see(/^服务成员/)).textContent).not.toBe(allServed)
    expect(screen.queryByText('山有木兮')).toBeNull()

    await press('筛选')
    await tap('重置')
    back()
    await vi.waitFor(() => expect(isDrawerOpen()).toBe(false))
    await scrollDown()
    await vi.waitFor(() => expect(sentTo('share_stat/dailiIndex').at(-1)).toMatchObject({ page: '2', levels: '3,4' }))

    await tap(/^粉丝成员/)
    await see('粉丝成员（0）')
    await see('没有粉丝啦~加油！')
    expect(sentTo('share_stat/fansIndex')).toEqual([{ page: '1', levels: '3,4', is_active: '0' }])
  })

  test('the drawer stays open when its page is refused', async () => {
    const { see, tap, press } = await openAsAgent(home)
    await see('山有木兮')
    refuseOnce('share_stat/dailiIndex', '查询失败')
    await press('筛选')
    await tap('活跃')
    await tap('确定')
    await see('查询失败')
    expect(isDrawerOpen()).toBe(true)
    await see('山有木兮')
  })

  test('a row calls and opens the user card; only a service member opens his figures', async () => {
    const { see, tap, asked, back } = await openAsAgent(home)
    await user.click((await rowOf('山有木兮')).getByText('拨打电话'))
    await vi.waitFor(() => expect(asked).toContainEqual({ kind: 'call', fields: { number: '13800000001' } }))
    await tap('山有木兮')
    await isAt('#/pages/cbean/cbeanNew/memberNew?id=1')
    back()

    await tap(/^粉丝成员/)
    await tap('小白')
    await settle()
    await isAt(`#/pages/${home}`)
    await user.click((await rowOf('小白')).getByText('添加好友'))
    await isAt('#/pages/chat/mail/userinfo?imAccount=users_6')
    await see('发消息')
  })

  test('a user without tutor and members is told so', async () => {
    const { see } = await openAsAgent(home, { as: '13800000002' })
    await see('暂无服务助教')
    await see('没有成员啦~加油！')
  })
})

describe('the search for members', () => {
  test('"查看更多" takes the searched word, not one typed since', async () => {
    const { see, tap, type, sentTo } = await openAsAgent('cbean/cbeanNew/search')
    await tap('搜索')
    await see('请输入搜索内容')
    await type('搜索成员信息', '139')
    await tap('搜索')
    await section('服务成员')
    await type('搜索成员信息', '王')
    await tapInSection('服务成员', '查看更多')
    await vi.waitFor(() => expect(sentTo('share_stat/dailiIndex')).toEqual([{ page: '1', keyword: '139' }]))
    expect(await screen.findAllByText(/^总销售额：￥/)).toHaveLength(20)
  })

  test.each([
    ['a friend', '13800000001', 'chat/chat/chat?username=users_1'],
    ['a stranger', '13900290001', 'chat/mail/addFriend?imAccount=users_290001'],
  ])('writing to %s', async (_, mobile, address) => {
    const { tap, type, press } = await openAsAgent('cbean/cbeanNew/search')
    await type('搜索成员信息', mobile)
    await tap('搜索')
    await (await section('粉丝成员')).findByText('暂无数据')
    expect(screen.queryByText('查看更多')).toBeNull()
    await press('发消息')
    await isAt(`#/pages/${address}`)
  })
})

describe("the partners' goods", () => {
  test('the direction turns only on a second tap on the price, and is sent with every order', async () => {
    const { see, tap, sentTo } = await openAsAgent('cbean/goodsList')
    await see(/山野土蜂蜜/)
    for (const key of ['价格', '价格', '销量']) await tap(key)
    expect(sentTo('goods/dailiIndex').map(({ order, desc }) => `${order} ${desc}`)).toEqual([
      'recommend asc',
      'price asc',
      'price desc',
      'sales desc',
    ])
  })

  test('a refusal is told in a modal, which leaves the page', async () => {
    const { see, tap } = await openAsAgent('cbean/goodsList', {
      prepare: () => refuseOnce('goods/dailiIndex', '仅限合伙人'),
    })
    await see('仅限合伙人')
    await tap('确定')
    await isAt('#/pages/tabBar/index')
  })
})
