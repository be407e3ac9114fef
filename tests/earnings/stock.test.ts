import { screen, within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import type { StockSummary } from '@/areas/earnings/stock/api'
import { isAt } from '../support/address'
import { pause, settle } from '../support/app'
import { holdReply } from '../support/holdReply'
import { keepLocalFiles } from '../support/localFiles'
import { nextCall, refuseOnce } from '../support/presets'
import { cards, leaveApp, pullDown } from '../support/steps'
import { editReplies, openAsPartner } from './support'

const home = 'goods_stock_stat/home'

async function openStock() {
  const app = await openAsPartner('template/statistics/goods/stock')
  await app.see('入库总计')
  const isAskedWith = (fields: object) => vi.waitFor(() => expect(app.sentTo(home).at(-1)).toMatchObject(fields))
  const shared = () => app.asked.filter(({ kind }) => kind === 'systemShare')
  return { ...app, isAskedWith, shared }
}
const chartTotal = () => screen.getByText(/^[入出]库总计$/).nextElementSibling!.textContent
const turnWheel = (wheel: number, year: string) =>
  user.click(within(document.querySelectorAll<HTMLElement>('.van-picker-column')[wheel]!).getByText(year))

test('a range of days goes out as a month, years as a range, and each tab keeps its period', async () => {
  const app = await openStock()
  await app.isAskedWith({ goods_id: '', date_type: 'month', date_value: '2026-3' })
  await app.tap('2026-3')
  await app.press('2', 'gridcell')
  await app.press('4', 'gridcell')
  await app.tap('确认')
  await app.isAskedWith({ date_type: 'month', date_value: '2026-03-02,2026-03-04' })

  await app.tap('年度数据')
  await app.tap('2026年')
  await app.see('请选择日期')
  await turnWheel(1, '2025')
  await app.tap('确定')
  await app.see('开始时间不得大于结束时间')
  await app.isAskedWith({ date_type: 'year', date_value: '2026' })
  await turnWheel(0, '2024')
  await app.tap('确定')
  await app.see('2024年—2025年')
  await app.isAskedWith({ date_type: 'year', date_value: '2024,2025' })

  await app.tap('月度数据')
  await app.see('2026-03-02—2026-03-04')
})

test('a late reply does not put its figures under the next choice', async () => {
  const app = await openStock()
  const monthTotal = chartTotal()
  const yearReply = holdReply(home)
  await app.tap('年度数据')
  await yearReply.handled
  await app.tap('月度数据')
  await settle()
  await yearReply.deliver()
  await settle()
  expect(app.sentTo(home)).toHaveLength(3)
  expect(chartTotal()).toBe(monthTotal)
})

test('the chosen goods are kept by their key, and give way to all goods once they are gone', async () => {
  const app = await openStock()
  let edit = (data: StockSummary) => void (data.goods_list = data.goods_list.toReversed())
  editReplies<StockSummary>(home, data => edit(data))
  await app.press('全部商品')
  await app.tap('沙溪软米 5kg')
  await settle()
  await pullDown()
  await app.isAskedWith({ goods_id: '7002' })

  edit = data => void (data.goods_list = data.goods_list.slice(0, 1))
  await pullDown()
  await app.isAskedWith({ goods_id: '' })
  screen.getByRole('button', { name: '全部商品' })
})

test('kinds show their picture, and their differences once the switch is on', async () => {
  const app = await openStock()
  editReplies<StockSummary>(home, data => [5, -5, 0].forEach((diff, at) => (data.out_stat[at]!.diff_count = diff)))
  await pullDown()
  await app.tap('出库统计')
  const picturesOf = (title: string) =>
    [...screen.getByRole('button', { name: RegExp(title) }).querySelectorAll('img')].map(({ src }) =>
      src.split('/').at(-1),
    )
  expect(['破损出库', '捐赠出库'].map(picturesOf)).toEqual([['icon2.png'], ['icon1.png']])
  await app.press('同比数据', 'switch')
  expect(['销售出库', '破损出库', '赠品出库'].map(picturesOf)).toEqual([
    ['icon1.png', 'up1.png'],
    ['icon2.png', 'down1.png'],
    ['icon3.png'],
  ])
  expect(app.sentTo(home)).toHaveLength(2)
})

test('the export of the shown direction reaches the share sheet as a spreadsheet', async () => {
  const app = await openStock()
  keepLocalFiles()
  let signature = ''
  app.answers.systemShare = async ({ file }: { file: { path: string } }) =>
    (signature = (await (await fetch(file.path)).text()).slice(0, 2))
  await app.tap('出库统计')
  await app.tap('导出数据')
  await vi.waitFor(() => expect(signature).toBe('PK'))
  expect(app.shared()[0]!.fields.file.name).toBe('出入库明细.xlsx')
  expect(app.sentTo('goods_stock_stat/export')).toEqual([
    { goods_id: '', date_type: 'month', date_value: '2026-3', type: '102,104,105,107,108,110,111,113,114,115' },
  ])
})

test('an export that ends behind another app waits for the return, but not for one from another page', async () => {
  const app = await openStock()
  keepLocalFiles()
  async function exportBehind() {
    const reply = holdReply('goods_stock_stat/export')
    await app.tap('导出数据')
    const comeBack = leaveApp()
    await reply.deliver()
    await pause()
    return comeBack
  }
  const comeBack = await exportBehind()
  expect(app.shared()).toEqual([])
  comeBack()
  await vi.waitFor(() => expect(app.shared()).toHaveLength(1))

  const comeBackLate = await exportBehind()
  const { goBack, openPage } = await import('@/kit/pages')
  await openPage('pages/web/xieyi', { type: 'protocol_2' }) // as by a tapped push
  comeBackLate()
  await app.see('用户服务协议')
  await goBack()
  await pause()
  expect(app.shared()).toHaveLength(1)
})

test.each([
  ['a refusal', () => refuseOnce('goods_stock_stat/export', '暂不可用'), '暂不可用'],
  ['no answer', () => nextCall('goods_stock_stat/export', { does: 'http500' }), '导出失败'],
  [
    'a missing file',
    () => editReplies<{ file_url: string }>('goods_stock_stat/export', data => (data.file_url += '.gone')),
    '导出失败',
  ],
])('an export with %s says so, ends its mask and shares nothing', async (_, provoke, text) => {
  const app = await openStock()
  provoke()
  await app.tap('导出数据')
  await app.see(text)
  await app.gone('下载中')
  expect(app.shared()).toEqual([])
})

test('a kind opens its movements, and those of a later page arrive collapsed', async () => {
  performance.clearMarks('rows moved')
  const app = await openStock()
  await app.tap('年度数据')
  await app.tap('出库统计')
  await app.press(/销售出库/)
  await isAt('template/statistics/goods/stockDetail?type=102&source=out&gid=&dtype=year&dval=2026')
  await app.see('出货详情')
  await cards(10)
  await app.tap('展开全部')
  await app.scrollDown()
  await cards(17)
  expect(screen.getAllByText('单号')).toHaveLength(10)
  await app.tap('隐藏全部')
  await app.gone('单号')
  // After rows have moved, a list ignores taps for a moment.
  expect(performance.getEntriesByName('rows moved')).toEqual([])
})
