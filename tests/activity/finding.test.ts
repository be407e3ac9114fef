import { screen, within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { camps } from '../../sandbox/areas/activity/camps'
import { isAt } from '../support/address'
import { holdReply } from '../support/holdReply'
import { isShown, openApp, settle } from '../support/app'
import { refuseOnce } from '../support/presets'
import { open } from './signUpSteps'

const shownTexts = (selector: string) =>
  [...document.querySelectorAll(selector)].filter(isShown).map(element => element.textContent!.trim())

describe('the hub', () => {
  test('shows seven categories and its own two; the more page shows all', async () => {
    const { see, tap } = await open('spread/enter')
    await see('云岭茶山一日采茶行')
    expect(shownTexts('nav button').slice(6)).toEqual(['亲子时光', '市场会议', '更多活动'])
    expect(screen.queryByLabelText('工作日志')).toBeNull()
    await tap('更多活动')
    await see('商家数据库')
    expect(shownTexts('nav button')).toHaveLength(12)
    await tap('公益同行')
    await isAt('report/index?type=6')
  })

  test('offers the work log to its administrators', async () => {
    const { press } = await open('spread/enter', { as: '13800000003' })
    await press('工作日志')
    await isAt('form/logForm')
  })

  test.each([
    ['峰会', '澄岫年度创业峰会', 'report/detail?id=3', 'report/search?type=2&k=峰会'],
    ['店长', '店长成长训练营', 'train/detail?id=2', 'train/search?k=店长'],
  ])('a search for %s leads to the pages of its kind', async (word, name, detail, search) => {
    const { see, tap, type, back, sentTo } = await open('activity/searchNew')
    await tap('搜索')
    await see('请输入搜索内容')
    expect(sentTo('activity/search')).toEqual([])
    await type('搜索', word)
    await tap('搜索')
    await tap(name)
    await isAt(detail)
    back()
    await tap('更多活动')
    await isAt(search)
    await see(name)
  })
})

describe('the lists', () => {
  test('activities keep their region and are read again at every return', async () => {
    const { see, gone, tap, press, back, sentTo } = await open('report/index?type=1')
    await see('含午餐与炒茶体验')
    await tap('报名记录')
    await isAt('report/reportList?id=12')
    back()
    await tap('筛选')
    await tap('选择省')
    await tap('四川省')
    await press('筛选')
    await gone('云岭茶山一日采茶行')
    await tap('青城山问茶')
    await isAt('report/detail?id=20')
    back()
    await vi.waitFor(() => expect(sentTo('activity/index')).toHaveLength(4))
    const filtered = { page: '1', cate_id: '1', province_id: '510000', city_id: '', district_id: '' }
    expect(sentTo('activity/index').slice(2)).toEqual([filtered, filtered])
  })

  test('a camp that the user is in says so, even after its end', async () => {
    const { see } = await open('train/train')
    const labels = { 首期社群运营训练营: '已报名', 手机摄影训练营: '报名未开始', 店长成长训练营: '立即报名' }
    for (const [name, label] of Object.entries(labels)) within((await see(name)).closest('article')!).getByText(label)
  })

  test('the next page goes out with the searched word', async () => {
    const { see, type, scrollDown, sentTo } = await open('report/search?type=3&k=晨跑')
    await see('五公里，迎着日出跑')
    await type('活动名称', '瑜伽')
    await scrollDown()
    await vi.waitFor(() =>
      expect(sentTo('activity/index').at(-1)).toEqual({ page: '2', keyword: '晨跑', cate_id: '3' }),
    )
  })
})

describe('the detail', () => {
  test.each([
    ['report/detail?id=12', ['报名记录', '立即报名'], '报名时间：'],
    ['report/detail?id=4', [], '活动时间：'],
    ['report/detail?id=5', ['报名记录'], '服务助教：青禾'],
    ['report/detail?id=6', [], '杨一帆'],
    ['train/detail?id=1', ['已报名'], '总教练'],
    ['train/detail?id=8', ['未开始'], '待定'],
    ['train/detail?id=9', [], '服务助教：其他'],
  ])('%s offers %j and shows "%s"', async (address, bar, text) => {
    const { see } = await open(address)
    await see(text)
    expect(shownTexts('footer :is(button, p)')).toEqual(bar)
  })

  test("shows the tapped row's name before the host has answered", async () => {
    const { see, tap } = await open('train/train')
    await see('店长成长训练营')
    const reply = holdReply('activity_tc/show')
    await tap('店长成长训练营')
    await isAt('train/detail?id=2')
    expect((await see('店长成长训练营')).tagName).toBe('H2')
    await reply.deliver()
  })

  test.each([
    ['立即使用', '18'],
    ['取消使用', ''],
  ])('"%s" hands the coupon "%s" to the form', async (button, cid) => {
    const { tap } = await open('report/detail?id=12')
    await tap('立即报名')
    await tap('社群活动8折券')
    await tap(button)
    await isAt(`report/report?id=12&count=5&cid=${cid}`)
    expect(JSON.parse(localStorage.reportInfo).name).toBe('云岭茶山一日采茶行')
  })

  test('a free sign-up offers the first page of coupons too', async () => {
    const { tap, sentTo } = await open('train/detail?id=3')
    await tap('立即报名')
    await tap('立即使用')
    await isAt('train/report?id=3&fee=0.00&cid=17')
    expect(sentTo('coupon/index')).toEqual([{ status: '0', use_type: '4', page: '1' }])
  })

  test('without coupons the form opens at once, but not if they could not be read', async () => {
    const { see, tap } = await open('train/detail?id=2', { as: '13800000002' })
    refuseOnce('coupon/index', '请稍后再试')
    await tap('立即报名')
    await see('请稍后再试')
    await settle()
    await isAt('train/detail?id=2')
    await tap('立即报名')
    await isAt('train/report?id=2&fee=199.00&cid=')
  })

  test('a guest who logs in goes on to the coupons without another tap', async () => {
    const { tap } = await openApp('#/pages/train/detail?id=2')
    await tap('立即报名')
    await tap('已阅读并同意')
    await tap('微信登录')
    await tap('立即使用')
    await isAt('train/report?id=2&fee=199.00&cid=17')
  })

  test.each([
    [5, '您好，本次活动仅支持业务合伙人参与'],
    [4, '您好，本次报名活动人数已满！'],
  ])('camp %i stops the sign-up with its first obstacle', async (id, text) => {
    const prepare = () => Object.assign(camps.get(id)!, { capacity: 0, isMiniProgramOnly: true })
    const { see, gone, tap, asked } = await open(`train/detail?id=${id}`, { prepare })
    await tap('立即报名')
    await see(text)
    await tap('确定')
    await gone(text)
    await isAt(`train/detail?id=${id}`)
    expect(asked.map(({ kind }) => kind)).not.toContain('openMiniProgram')
  })

  test('an activity of the mini program is handed over, and shared as its card', async () => {
    const { tap, press, asked, answers } = await open('report/detail?id=7')
    const fieldsOf = (wanted: string) => asked.find(({ kind }) => kind === wanted)?.fields
    const path = '/pagesTemplate/template/report/detail?id=7'
    answers.openMiniProgram = () => new Promise(() => {}) // WeChat says nothing when the user switches back by hand
    await tap('立即报名')
    await tap('确定')
    expect(fieldsOf('openMiniProgram')).toMatchObject({ path })
    await tap('取消')
    await press('分享')
    await tap('微信好友')
    expect(fieldsOf('wechatShare')).toMatchObject({ kind: 'card', title: '短视频实战沙龙', path })
    expect(JSON.parse(localStorage.shareData)).toMatchObject({ source: 'report', id: '7', intro: '研习峰会' })
  })

  test.each([
    [1, ['13800000004']],
    [2, []],
  ])("only a camp's own students may call its coaches: camp %i", async (id, numbers) => {
    const { see, asked } = await open(`train/detail?id=${id}`)
    await user.click(await see('阿岚的茶室'))
    if (!numbers.length) await see('仅限本期学员')
    await settle()
    expect(asked.filter(({ kind }) => kind === 'call').map(({ fields }) => fields.number)).toEqual(numbers)
  })
})
