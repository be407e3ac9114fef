/*
 * Checks the community's member and partner directories: their filters, tabs, paging and search,
 * and the profile that leads to one of them. A test acts on the page and then compares the visible
 * rows with the parameters of the requests sent, as a list can look right while its next page
 * would ask for the wrong thing.
 */
import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { settle } from '../support/app'
import { changeReplyOnce } from '../support/changeReply'
import { refuseOnce } from '../support/presets'
import { pullDown } from '../support/steps'
import { expectLastSent, isAt, open, rows, type App } from './support'

const members = 'social_group/iaIndex'

async function chooseRegion(app: App, ...names: string[]) {
  // The position of a name decides which picker is opened, so names go from province to district
  // and may stop early.
  for (const [level, name] of names.entries()) {
    await app.press(['选择省', '选择市', '选择区'][level]!)
    await app.press(name, 'radio')
  }
}
const expectRows = (pattern: RegExp) =>
  vi.waitFor(() => {
    // An empty list has no row that breaks the pattern and would pass, so it is ruled out first.
    // Comparing the offending rows with an empty array prints them when the test fails.
    expect(rows()).not.toEqual([])
    expect(rows().filter(row => !pattern.test(row))).toEqual([])
  })

test('the rows follow the default type, and then the confirmed filter', async () => {
  const app = await open('tjMain')
  await app.see('总人数：181')
  await expectRows(/正式zu/)
  // The list is asked for without a type first, then again with the default one.
  expect(app.sentTo(members).map(({ page, sg_level_id }) => [page, sg_level_id])).toEqual([
    ['1', ''],
    ['1', '1'],
  ])

  await app.press('正式zu')
  await app.press('见习zu', 'radio')
  // Cancelling drops 见习zu. If it didn't, the next tap on 正式zu would choose that type instead of
  // clearing it.
  await app.tap('取消')
  await app.press('正式zu')
  await app.press('正式zu', 'radio') // still the chosen one, so this clears it
  await app.press('社群之星', 'radio')
  await chooseRegion(app, '云南省', '大理白族自治州', '大理市')
  await app.press('筛选')
  await app.see('周小满')
  await expectRows(/大理市/)
  // Just one request for all these choices, since they count only once 筛选 is pressed.
  expect(app.sentTo(members).slice(2)).toEqual([
    {
      page: '1',
      province_id: '530000',
      city_id: '532900',
      district_id: '532901',
      sg_level_id: '',
      honor_level_id: '1',
    },
  ])
})

test('a default that no entry has chooses nothing', async () => {
  const app = await open('index')
  await app.see('资深zu')
  // 99 matches no type. Were it used as a filter, a second request would follow, so the single one
  // counted below proves that it is ignored.
  changeReplyOnce('iaIndexSearchConf', (choices: object) => ({ ...choices, default_sg_level_id: 99 }))
  await app.tap('zu社群')
  await app.see('总人数：302')
  await settle()
  await app.see('筛选')
  expect(app.sentTo(members)).toHaveLength(1)
})

test('another tab of the business directory starts without the region', async () => {
  const app = await open('ywMain')
  await app.see('总计：27')
  await app.tap('筛选')
  await chooseRegion(app, '四川省')
  await app.press('筛选')
  await expectRows(/四川省/)

  await app.press('业务合伙人', 'tab')
  await app.see('总计：28')
  // 四川省 was chosen on the other tab and must not be carried over.
  expect(app.sentTo('social_group/partnerIndex')).toEqual([
    { page: '1', province_id: '', city_id: '', district_id: '' },
  ])
  expect(rows()[2]).toMatch(/地址：暂无地址信息最近登录：\d/)

  // Hits the next page, so the retry has to add to the rows already shown.
  refuseOnce('social_group/partnerIndex', '稍后再试')
  await app.scrollDown()
  await app.tap('加载失败，点击重试')
  await vi.waitFor(() => expect(rows()).toHaveLength(20))

  await app.tap('账号、名称')
  await isAt('search?type=3')
})

test('a search pages on with the searched word, and a pull-down takes the field as it is', async () => {
  const action = 'social_group/partnerIndex'
  const app = await open('search?type=3')
  await app.tap('搜索')
  await app.see('请输入搜索内容')
  expect(app.sentTo(action)).toEqual([])

  const input = screen.getByRole('searchbox')
  await user.type(input, '139{Enter}')
  await vi.waitFor(() => expect(rows()[0]).toMatch(/地址：$/))
  // The emptied field hasn't been submitted, so page 2 still belongs to 139. Pulling down starts
  // again at page 1 with the field's present content.
  await user.clear(input)
  await app.scrollDown()
  await expectLastSent(app, action, { page: '2', keyword: '139' })
  await pullDown()
  await expectLastSent(app, action, { page: '1', keyword: '' })
})

test('the profile shows the points and the companies of each tab', async () => {
  const { see, tap } = await open('userInfo')
  await see('1280')
  await see('70.00')
  await see('云岭茶业有限公司')
  await tap('区域公司')
  await see('云岭区域运营有限公司')
  await tap('1280')
  await isAt('tjMain')
})
