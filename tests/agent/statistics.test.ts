import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import dayjs from 'dayjs'
import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { stepPeriod } from '@/areas/agent/statistics/periods'
import { axisTicks } from '@/components/charts/axis'
import { loseReply, nextCall, refuseOnce } from '../support/presets'
import { rowOf } from '../support/steps'
import { openAsAgent, section, tapInSection } from './steps'

test.each([
  ['day', '2024-03-01', -1, '2024-02-29'],
  ['day', '2024-11-03', 1, '2024-11-04'], // 25 hours
  ['day', '2024-03-11', -1, '2024-03-10'], // 23 hours
  ['month', '2023-12', 1, '2024-01'],
  ['month', '2024-01', -1, '2023-12'],
] as const)('the %s %s, stepped by %i, is %s where clocks change', (time_type, time_value, by, expected) => {
  vi.stubEnv('TZ', 'America/New_York')
  onTestFinished(() => void vi.unstubAllEnvs())
  expect(stepPeriod({ time_type, time_value }, by).time_value).toBe(expected)
})

test.each([
  [0, 5],
  [5, 5],
  [51, 100],
  [12_860.4, 15_000],
])('an axis for values up to %d ends at %d', (highest, end) => expect(axisTicks(highest).at(-1)).toBe(end))

describe('the three blocks', () => {
  const amount = '社群金额(元)'
  const action = 'share_stat/userSgAmountStat'
  const daysAgo = (days: number) => dayjs().subtract(days, 'day').format('YYYY-MM-DD')
  const shows = async (block: string, text: string) => (await section(block)).findByText(text)

  test('each keeps its own day and month, and none steps beyond today', async () => {
    const { see, tap, gone, sentTo } = await openAsAgent('cbean/cbeanNew/member?id=1')
    await see('总金额')
    await tapInSection(amount, '往后')
    await tapInSection(amount, '往前')
    await gone('加载中')
    await shows(amount, daysAgo(1))
    await shows('社群成员', daysAgo(0))
    await tap('按月查询')
    await shows(amount, dayjs().format('YYYY-MM'))
    await tap('按日查询')
    await shows(amount, daysAgo(1))
    expect(sentTo(action).map(({ time_type, time_value }) => `${time_type} ${time_value}`)).toEqual([
      `day ${daysAgo(0)}`,
      `day ${daysAgo(1)}`,
      `month ${dayjs().format('YYYY-MM')}`,
      `day ${daysAgo(1)}`,
    ])
  })

  test.each([
    ['a refused step', () => refuseOnce(action, '查询失败'), '查询失败', () => tapInSection(amount, '往前')],
    ['a step without an answer', () => loseReply(action), '网络异常，请检查网络', () => tapInSection(amount, '往前')],
    [
      'a refused switch',
      () => refuseOnce(action, '查询失败'),
      '查询失败',
      () => user.click(screen.getByText('按月查询')),
    ],
  ])('after %s the label is that of the figures', async (_, fail, text, act) => {
    const { see } = await openAsAgent('cbean/cbeanNew/member?id=1')
    await see('总金额')
    fail()
    await act()
    await see(text)
    await shows(amount, daysAgo(0))
  })
})

test('the totals by goods go from all time to a month, and stay there when a year is refused', async () => {
  const { see, tap, press, type, sentTo } = await openAsAgent('cbean/cbeanNew/memberNew?id=1')
  const action = 'share_stat/pfmStatIndex'
  const now = dayjs()
  await see(/山野土蜂蜜/)
  await press(/^筛选/)
  await tap('确认')
  await see(now.format('YYYY年M月'))

  refuseOnce(action, '查询失败')
  await press(/^筛选/)
  await tap('按年')
  await tap('确认')
  await see('查询失败')
  await see(now.format('YYYY年M月'))

  await type('商品名称', '没有这个{Enter}')
  await see('暂无数据')
  expect(sentTo(action).map(({ time_type, time_value, keyword }) => [time_type, time_value, keyword])).toEqual([
    ['', '', ''],
    ['month', now.format('YYYY-M'), ''],
    ['year', now.format('YYYY'), ''],
    ['month', now.format('YYYY-M'), '没有这个'],
  ])
})

describe('the charts', () => {
  const labelsOf = (index: number) => document.querySelectorAll('figcaption')[index]!.children.length

  test('one goods switches alone; a second switch within two seconds is refused', async () => {
    const { see, sentTo } = await openAsAgent('cbean/cbeanNew/money?uid=1')
    const [honey, rice] = [await rowOf(/山野土蜂蜜/), await rowOf(/沙溪软米/)]
    honey.getByText('近7天').click()
    honey.getByText('近90天').click()
    rice.getByText('近30天').click()
    await see('切换频繁')
    await vi.waitFor(() => expect([labelsOf(0), labelsOf(1)]).toEqual([2, 7]))
    expect(sentTo('share_stat/userSgAmountChart').map(({ time_value }) => time_value)).toEqual(['7', '90'])

    const chart = honey.getByRole('img')
    chart.getBoundingClientRect = () => ({ left: 0, width: 270 }) as DOMRect
    await user.pointer({ keys: '[MouseLeft]', target: chart, coords: { clientX: 2 } })
    await see(new RegExp(`^${document.querySelector('figcaption span')!.textContent}：[\\d.]+$`))
  })

  test.each([
    [0, '查询失败'],
    [200, '暂无数据'],
  ])('a switch that brings code %i and no entry leaves the week marked', async (code, text) => {
    const { see } = await openAsAgent('cbean/cbeanNew/achievement?uid=1')
    const honey = await rowOf(/山野土蜂蜜/)
    nextCall('share_stat/userSgPfmChart', { code, msg: '查询失败' })
    await user.click(honey.getByText('近30天'))
    await see(text)
    await honey.findByRole('button', { name: '近7天', pressed: true })
    expect(labelsOf(0)).toBe(7)
  })
})
