import { within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { openApp, shopper } from '../support/app'
import { gone, see } from '../support/screen'

test.for([
  [12, ['98', '第3名', '+20', '-5', '0']],
  [5, ['暂无排名', '+10', '-10']],
  [3, ['暂无排名', '暂无数据']],
] as const)('the points in activity %i', async ([id, texts]) => {
  await openApp(`#/pages/report/integral?id=${id}`, { as: shopper })
  await see('山有木兮')
  for (const text of texts) await see(text)
})

test('each camp record expands by itself, with its payment or without one', async () => {
  await openApp('#/pages/train/record', { as: shopper })
  await see('报名记录（2）')
  const expand = async (name: string) => {
    const card = (await see(name)).closest('article')!
    await user.click(within(card).getByText('查看更多信息'))
    return card.textContent
  }
  expect(await expand('首期社群运营训练营')).toMatch(/暂未分配.*待定.*支付方式：工作人员添加\s*查看基础信息/s)
  await gone(/支付金额/)
  expect(await expand('茶艺百日训练营')).toMatch(/服务助教：阿岚.*支付方式：微信支付支付金额：399.00支付时间：\d{4}-/s)
  await see('支付方式：工作人员添加')
})
