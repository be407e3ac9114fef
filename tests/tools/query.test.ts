/*
 * Covers the shop query tools: the helpers for distances and selections, the category page, its
 * batch actions and the keyword page. Page tests open the real app with a located phone, act as a
 * user would, then compare the requests sent to the sandbox and the calls made to the phone with
 * what is expected. The answers object stands for the phone and can be changed in the middle of a
 * test, so the order of such changes and taps matters. Batches go through startBatch, which
 * chooses rows by their place in the list.
 */
import { screen, within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { selectionOf } from '@/areas/tools/query/selection'
import { inKilometres } from '@/areas/tools/shops/shop'
import type { LocalFile } from '@/kit/device'
import { landmarks } from '../../sandbox/services/map/places'
import { openApp, pause, settle, shopper } from '../support/app'
import { keepLocalFiles } from '../support/localFiles'
import { loseReply } from '../support/presets'
import { valueIn } from '../support/steps'
import { dali, leaveAndReturn, openLocated } from './steps'

/**
 * Pages under the top one stay in the document, so their rows have to be left out.
 */
const cards = () => [...document.querySelectorAll<HTMLElement>('.page:not(.under) article')]
const iconsOf = (card: HTMLElement) =>
  within(card)
    .queryAllByRole('button')
    .map(button => button.getAttribute('aria-label'))

/** The nearest five shops have one number, two, a landline, one but no position, and none. */
async function openCategories(answers?: object) {
  const app = await openLocated('pages/around/category', answers)
  await app.open()
  await app.see('联系电话：13900010001')
  await app.gone('加载中')
  async function startBatch(kind: string, ...rows: number[]) {
    await app.tap('批量操作')
    await app.tap(kind)
    // Waiting for zero also proves that nothing is left over from an earlier batch.
    await app.see('已选0')
    // The menu must be gone before rows are clicked, as user.click doesn't check what lies on top.
    await app.gone(kind)
    for (const row of rows) await user.click(cards()[row]!)
  }
  return { ...app, startBatch }
}

// Metres may come as a number or a text. A zero is a distance, while an empty text gives no label.
test.each([
  [950, '0.95km'],
  ['0', '0.00km'],
  ['', ''],
])('%j metres read %j', (metres, text) => expect(inKilometres(metres)).toBe(text))

// A spreadsheet can take rows without a number, so ['1', ''] has two selectable rows there but one
// for contacts. The mark is filled once every selectable row is selected, and is none when there
// is nothing to select, as with a lone separator.
test.each([
  ['contacts', ['1', ''], [], 1, 'hollow'],
  ['contacts', ['1', ''], [0], 1, 'filled'],
  ['spreadsheet', ['1', ''], [0], 2, 'hollow'],
  ['spreadsheet', ['1', null], [0, 1], 2, 'filled'],
  ['sms', ['', null, ';'], [], 0, 'none'],
] as const)('a batch for %s of the numbers %j with the rows %j selected', (kind, tels, active, selectable, mark) => {
  const rows = tels.map((tel, at) => ({ tel, at }))
  const found = selectionOf(rows, kind, ({ at }) => active.some(index => index === at))
  expect([found.selectable.length, found.selected.length, found.mark]).toEqual([selectable, active.length, mark])
})

describe('the category page', () => {
  test("asks by the category's name, the radius and the place, and stores no point", async () => {
    const { tap, see, sentTo, answers, scrollDown } = await openCategories()
    const first = { keyword: '美食', lat: '25.6934', lng: '100.1622', page: '1', radius: '10000' }
    await tap('美食')
    await scrollDown()
    // The opening has already asked for page 1, so the tap on the current category adds no
    // request.
    await vi.waitFor(() => expect(sentTo('search_tool/index')).toEqual([first, { ...first, page: '2' }]))
    await settle()
    await scrollDown()
    expect(cards().length).toBeGreaterThanOrEqual(40)

    await tap('酒店')
    // The first tap opens the choice of radius, the second picks from it; 3公里 is sent as 3000
    // metres.
    await tap('10公里')
    await tap('3公里')
    answers.choosePlace = landmarks.xizhou
    await tap('大理古城')
    await see('喜洲古镇')
    await settle()
    const last = { keyword: '酒店', lat: '25.8512', lng: '100.1306', page: '1', radius: '3000' }
    expect(sentTo('search_tool/index').at(-1)).toEqual(last)
    expect(localStorage.getItem('nearbyAddress')).toBeNull()
  })

  test('a row reaches only the first number, and offers only what the shop has', async () => {
    const { askedFor, see, answers } = await openCategories()
    const [, twoNumbers, , unmapped, noNumber] = cards()
    expect(iconsOf(unmapped!)).toEqual(['拨打电话', '发短信', '存入通讯录'])
    expect(iconsOf(noNumber!)).toEqual(['导航'])
    within(noNumber!).getByText('暂无联系方式')

    for (const name of ['拨打电话', '发短信', '导航', '存入通讯录'])
      await user.click(within(twoNumbers!).getByLabelText(name))
    await see('导出成功')
    expect(askedFor('call')).toEqual([{ number: '13900010002' }])
    expect(askedFor('sms')).toEqual([{ numbers: ['13900010002'], text: '' }])
    expect(askedFor('addContact')).toEqual([{ name: 'cx-阿婆火锅', mobile: '13900010002' }])
    // closeTo compares to two decimals by default, so small shifts in the position are accepted.
    expect(askedFor('showPlace')).toMatchObject([{ name: '阿婆火锅', latitude: expect.closeTo(dali.latitude) }])

    answers.addContact = () => Promise.reject(new Error('full'))
    await user.click(within(twoNumbers!).getByLabelText('存入通讯录'))
    await see('导出失败')
  })

  test('a visit to the settings that granted nothing gives the default place once, until the permission comes', async () => {
    // Opening the settings counts as leaving the app and coming back, with the permission
    // unchanged.
    const refused = { permissionState: 'denied', permission: 'deniedAlways', openSettings: leaveAndReturn }
    const { open, tap, see, gone, sentTo, answers } = await openLocated('pages/around/category', refused)
    await open()
    await see('去设置')
    await gone('加载中') // it would cover the question
    await tap('去设置')
    await see('成都市环球中心')
    await see(/^共\d+条数据$/)

    leaveAndReturn()
    await settle()
    // toMatchObject also compares the length of a list, so a second request after the second
    // return would fail here.
    expect(sentTo('search_tool/index')).toMatchObject([{ lat: '30.576459', lng: '104.06358' }])

    answers.permissionState = 'authorized'
    leaveAndReturn()
    await see('大理古城')
    await see('联系电话：13900010001')
  })

  test.each([
    ['search_tool/catelist', '重新加载'],
    ['search_tool/searchConf', '重新加载'],
    ['search_tool/index', '加载失败，点击重试'],
  ])('without an answer to %s the mask ends and a retry is offered', async (action, retry) => {
    const { open, tap, see, gone } = await openLocated('pages/around/category')
    // The loss is arranged before the opening, which sends all three of these requests; the retry
    // then gets its answer.
    loseReply(action)
    await open()
    await see(retry)
    await gone('加载中')
    await tap(retry)
    await see('联系电话：13900010001')
  })
})

describe('a batch', () => {
  test('keeps its category, and another radius empties its selection', async () => {
    const { startBatch, tap, see, gone, sentTo } = await openCategories()
    // Row 4 has no number and can't be selected for an SMS, so two clicks give a count of 1.
    await startBatch('群发短信', 0, 4)
    await see('已选1')
    await tap('酒店')
    await see('当前正在进行批量操作')
    expect(sentTo('search_tool/index')).toHaveLength(1)

    await tap('10公里')
    await tap('5公里')
    await see('联系电话：13900010001')
    await tap('确定')
    await see('请先选择需要操作的数据')

    await tap('全选')
    // A page holds 20 shops, and those without a number are left out of the count.
    await see(`已选${20 - screen.getAllByText('暂无联系方式').length}`)
    await tap('取消')
    await gone('全选')
    await startBatch('导出表格')
  })

  test('hands the first numbers to the SMS composer in list order; a new choice keeps the message', async () => {
    const { startBatch, tap, press, see, type, askedFor } = await openCategories()
    // Row 2 is clicked before row 1, yet the numbers are expected in the order of the list.
    await startBatch('群发短信', 2, 1)
    await tap('确定')
    await see('13900010002、0872-2670003')
    await tap('本地群发')
    await see('请输入短信内容')
    await type('请输入短信内容', '您好')
    await tap('本地群发')
    // The first tap, with an empty message, must not have reached the composer, or there would be
    // two calls.
    expect(askedFor('sms')).toEqual([{ numbers: ['13900010002', '0872-2670003'], text: '您好' }])

    await press('重新选择')
    // The earlier choice is kept, so this adds row 0 and its number comes first.
    await tap('联系电话：13900010001')
    await tap('确定')
    await see('13900010001、13900010002、0872-2670003')
    expect(valueIn('请输入短信内容')).toBe('您好')
  })

  test('of contacts starts at 0 each time, is written once, and ends also after failures', async () => {
    // Each write waits here until the test settles it, which fixes the order of successes and
    // failures.
    const writes: { pass: (id: string) => void; fail: (error: Error) => void }[] = []
    const addContact = () => new Promise((pass, fail) => writes.push({ pass, fail }))
    const { startBatch, tap, see, gone } = await openCategories({ addContact })
    await startBatch('导出通讯录', 0, 1, 2)
    await tap('确定')
    await user.click(await see('确定'))
    await see('0%')
    await settle()
    // All three are started without waiting for one another. Row 1 has two numbers but still makes
    // one write.
    expect(writes).toHaveLength(3)
    writes[1]!.pass('1')
    // One of three has ended: 33%.
    await see('33%')
    for (const at of [0, 2]) writes[at]!.fail(new Error('full'))
    await see('导出失败2条')
    await gone('本次导出号码前缀为：cx_**')

    for (const row of [0, 1]) await user.click(cards()[row]!)
    await tap('确定')
    await see('0%')
    // The first run used the indexes 0 to 2, so the one write of this run is at 3.
    writes[3]!.pass('2')
    await see('导出完成')
    await gone('导出完成')
    await see('已选1')
  })

  test.each([
    ['a browser', { lacksContacts: true }, '请在手机客户端中导出通讯录'],
    ['a refused permission', { permissionState: 'undetermined', permission: 'denied' }, '已选2'],
  ])('of contacts writes nothing with %s', async (_, phone, text) => {
    const { startBatch, tap, see, gone, answers, askedFor } = await openCategories()
    await startBatch('导出通讯录', 0, 1)
    // The phone changes only after the rows are chosen, so the obstacle is met at the
    // confirmation.
    Object.assign(answers, phone)
    await tap('确定')
    await settle()
    await see(text)
    await gone('0%')
    expect(askedFor('addContact')).toEqual([])
  })

  test('for a spreadsheet takes shops without a number too, and says when the file cannot be kept', async () => {
    const { startBatch, tap, see, answers, sentTo, askedFor } = await openCategories()
    keepLocalFiles()
    await startBatch('导出表格', 4, 1)
    answers.keepFile = () => Promise.reject(new Error('full'))
    await tap('确定')
    await see('导出失败')
    const address = expect.stringContaining('大理市')
    // Row 4 was clicked first but comes last, as in the list, and a shop with two numbers gives
    // its first.
    expect(sentTo('search_tool/exportExcel')[0]!.data).toEqual([
      { title: '阿婆火锅', address, tel: '13900010002' },
      { title: '三月小馆', address, tel: '' },
    ])

    answers.keepFile = ({ file }: { file: LocalFile }) => `/DATA/${file.name}`
    // The same export is sent again, and the API client would drop it within 300 ms of the first.
    await pause()
    await tap('确定')
    await tap('打开当前下载文件')
    const [{ url }] = JSON.parse(localStorage.getItem('categoryExcel')!)
    // The path opened has to be the one stored in the list of exports.
    expect(askedFor('openKeptFile')).toEqual([{ path: url }])
  })
})

test('the keyword page pages on with the searched word, and keeps it in its history with its blanks', async () => {
  const { tap, see, gone, type, sentTo, scrollDown } = await openApp('#/pages/around/search?lat=25.6934&lng=100.1622', {
    as: shopper,
    stored: { aroundSearchHistory: ['火锅', '美食'] },
  })
  await type('搜索店铺', '  ')
  await tap('搜索')
  await see('请输入搜索内容')
  expect(sentTo('search_tool/index')).toEqual([])

  await tap('美食')
  await see('联系电话：13900010001')
  await type('搜索店铺', '没有这家 ')
  await see('搜索历史')
  await gone('批量操作')
  // The typed word has not been searched yet, so the next page must still belong to 美食.
  await scrollDown()
  await settle()
  expect(sentTo('search_tool/index').at(-1)).toMatchObject({ keyword: '美食', page: '2', radius: '10000' })

  await tap('搜索')
  await see('当前范围暂无店铺信息')
  await see('共0条数据')
  // The newest word comes first and a repeated one moves up: the tap turns 火锅, 美食 into 美食, 火锅, and
  // the last search goes in front. The word of blanks is not kept.
  expect(JSON.parse(localStorage.getItem('aroundSearchHistory')!)).toEqual(['没有这家 ', '美食', '火锅'])
})
