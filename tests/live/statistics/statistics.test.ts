import user from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { openApp, shopper } from '../../support/app'
import { holdReply } from '../../support/holdReply'
import { refuseOnce } from '../../support/presets'
import { rowOf } from '../../support/steps'
import { shownTexts } from '../support'

test('every figure leads to the rows that it counts', async () => {
  const app = await openApp('#/pages/Live/statistics/statistics', { as: shopper })
  const live = await rowOf('54.66')
  for (const [figure, row, count] of [
    ['观看人数', /^进入时间/, 5],
    ['粉丝人数', /^团子$/, 1],
    ['直播打赏', /^(20\.00|28\.00|6\.66)$/, 3],
    ['发出红包', /^(3\.62元|6\.38元|剩余金额：5\.00元)$/, 3],
    ['带货收益', /^下单用户：团子$/, 1],
  ] as const) {
    await user.click(live.getByText(figure))
    await expect.poll(() => shownTexts(row), { timeout: 10_000 }).toHaveLength(count)
    app.back()
    await app.see('54.66')
  }
  await app.tap('我是观众')
  for (const [figure, row] of [
    ['邀请：2人', '夜猫子'],
    ['打赏：20.20元', '送出气球×3'],
    ['收入：8.88元', '8.88'],
  ] as const) {
    await app.tap(figure)
    await app.see(row)
    app.back()
  }
})

test("another tab's rows go at the tap, and received goods name no buyer", async () => {
  const app = await openApp('#/pages/Live/statistics/goodsIncome?id=101', { as: shopper })
  await app.see(/固体水彩/)
  const reply = holdReply('live_stat/goodsIndex')
  await app.tap('已收货')
  await app.gone(/固体水彩/)
  await reply.deliver()
  await app.see(/复古钢笔/)
  expect(shownTexts(/下单用户|收入：/)).toEqual([])
})

test.each([
  ['id=13', ['主播云岭茶娘的红包', '已存入您的能量余额，可直接使用']],
  ['id=2&type=1', ['主播果园阿亮的红包']],
  ['id=2&type=0', ['手慢了红包抢完了']],
  ['id=2', []],
])('a packet opened with %s is headed by %o', async (query, heading) => {
  const app = await openApp(`#/pages/Live/redbagDetail?${query}`, { as: shopper })
  await app.see('手气最佳')
  expect(shownTexts(/的红包$|手慢了|已存入/)).toEqual(heading)
})

test("a packet that didn't load shows no figures, and offers a retry", async () => {
  const app = await openApp('#/pages/Live/redbagDetail?id=13', {
    as: shopper,
    prepare: () => refuseOnce('live/getRedbagInfo', '操作失败'),
  })
  await app.see('重新加载')
  expect(shownTexts(/^领取/)).toEqual([])
  await app.tap('重新加载')
  await app.see('领取3/3个 共18.00元')
})
