import { screen } from '@testing-library/dom'
import { beforeEach, expect, test, vi } from 'vitest'
import { movementColor } from '@/areas/community/look'
import { colors } from '@/kit/colors'
import { settle } from '../support/app'
import { expectLastSent, goToMidJune, isAt, open, rows, total, turnWheel, type App } from './support'

beforeEach(goToMidJune)

const june = { page: '1', date_type: 'month', date_value: '2025-6' }
const newestFirst = { order: 'created_at,desc' }

test.each([
  ['myIntegral', 'study_class/userScoreIndex', '2025年6月', { type: '' }],
  ['classIntegral?id=2', 'study_class/classScoreIndex', '2025年6月', { class_id: '2', order: '' }],
  ['partnerMyIntegral?id=1', 'partner_camp/userScoreIndex', '2025年06月', { type: '', camp_id: '1', ...newestFirst }],
  [
    'partnerClassIntegral?id=1',
    'partner_camp/classScoreIndex',
    '2025年06月',
    { type: '', camp_id: '1', ...newestFirst },
  ],
  ['trainIntegral', 'troop_camp/userScoreIndex', '2025年6月', { type: '', ...newestFirst }],
  ['sqIntegral', 'community_integral/log', '2025年6月', { value_type: '', event: '' }],
])('%s starts at the current month', async (page, action, label, fields) => {
  const { see, sentTo } = await open(page)
  await see(label)
  await vi.waitFor(() => expect(rows()).not.toEqual([]))
  expect(sentTo(action)).toEqual([{ ...june, ...fields }])
})

/** Opens the log behind a standing, and returns the standing's points. */
async function openLog(app: App, label: string) {
  await vi.waitFor(() => expect(rows()).not.toEqual([]))
  await settle()
  const points = (await app.see(label)).closest('button')!.querySelector('b')!.textContent
  await app.tap(label)
  await app.see(/^2025年0?6月$/)
  return points
}

test.each([
  ['class', '我的积分'],
  ['class', '班级积分'],
  ['train', '我的积分'],
  ['shequn', '我的积分'],
])('%s: %s is the total of its log over all days', async (page, label) => {
  const app = await open(page)
  const points = await openLog(app, label)
  await app.tap('2025年6月')
  await app.tap('按日选择')
  await app.tap('开始时间')
  await turnWheel(0, '2023年')
  await app.tap('结束时间')
  await app.tap('确定')
  await app.see('2023.06.18-2025.06.18')
  await vi.waitFor(() => expect(total()).toBe(points))
})

test('a partner camp’s total is the sum of its months, and a picked month has two digits', async () => {
  const app = await open('partner?id=1')
  let left = Number(await openLog(app, '小组积分'))
  for (const [shown, next] of [['06', '05'], ['05', '04'], ['04']]) {
    await vi.waitFor(() => expect(rows()[0]).toContain(`2025-${shown}-`))
    left -= Number(total())
    if (!next) break
    await app.tap(`2025年${shown}月`)
    await app.see('确认')
    await turnWheel(1, next)
    await app.tap('确认')
    await expectLastSent(app, 'partner_camp/classScoreIndex', { date_type: 'month', date_value: `2025-${next}` })
  }
  expect(left).toBe(0)
})

test('the class log finds the chip of the class in its address', async () => {
  const app = await open('classIntegral?id=2')
  await app.tap('筛选')
  await app.see('远山二班')
  expect(screen.getAllByRole('radio', { checked: true }).map(chip => chip.textContent)).toEqual(['远山二班', '默认'])
  await app.press('知行三班', 'radio')
  await app.press('升序', 'radio')
  await app.tap('确定')
  await expectLastSent(app, 'study_class/classScoreIndex', { class_id: '3', order: 'created_at,asc' })
})

test('the community log’s menus are open together, and a tap elsewhere closes both without a request', async () => {
  const action = 'community_integral/log'
  const app = await open('sqIntegral')
  await app.tap('全部积分')
  await app.tap('全部')
  expect(screen.getAllByRole('menu')).toHaveLength(2)
  await app.tap('分')
  expect(screen.queryAllByRole('menu')).toEqual([])
  expect(app.sentTo(action)).toHaveLength(1)

  await app.tap('全部积分')
  await app.press('社群公约', 'menuitemradio')
  await app.tap('全部')
  await app.press('减分', 'menuitemradio')
  await expectLastSent(app, action, { event: 'conduct', value_type: '2' })
  await vi.waitFor(() => expect(rows()[0]).toMatch(/^社群公约报名后缺席.*-8分$/))
})

test('the ledger’s sheet opens at the period in force, and keeps its month under a year', async () => {
  const action = 'social_group/integralIndex'
  const app = await open('indexOld')
  await app.tap('我的积分')
  await isAt('integralRecord')
  await app.tap('2025年6月')
  await app.tap('按年')
  await app.tap('取消')

  await app.tap('2025年6月')
  await turnWheel(1, '2月')
  await app.tap('按年')
  await turnWheel(0, '2024年')
  await app.tap('确认')
  await expectLastSent(app, action, { date_type: 'year' })
  await app.gone('选择时间')
  await app.tap('2024年')
  await app.tap('按月')
  await app.tap('确认')
  await app.see('2024年6月')
  await app.tap('全部')
  await app.press('扣除', 'menuitemradio')
  await settle()
  expect(app.sentTo(action).map(({ date, value_type }) => `${date} ${value_type}`)).toEqual([
    '2025-6 0',
    '2024 0',
    '2024-6 0',
    '2024-6 2',
  ])
})

test.each([
  ['3', colors.accent],
  [-1, colors.success],
  ['0', '#636363'],
])('a movement of %j is %s', (points, color) => expect(movementColor(points)).toBe(color))
