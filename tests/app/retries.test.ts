import { expect, test, vi } from 'vitest'
import { usePagedList } from '@/common/data/list'
import { useRecord } from '@/common/data/record'
import { openApp, settle, shopper } from '../support/app'

test.each([
  ['a shop', 'template/shop/shop?id=1', '加载失败，点击重试', ['shop/shopIndex', 'shop/shopGoodsList']],
  ['goods', 'hbhl/goodsDetails?id=1', '刷新', ['goods/detail', 'goods_redbag_hl/goodsAmount', 'goods/commentHot']],
  ['the home tab', 'tabBar/index', '刷新', ['Index/index', 'system_notice/index', 'index/guess_you_like_it']],
  ['my page', 'tabBar/user', '加载失败，点击重试', ['User/index', 'user_money/home', 'index/guess_you_like_it']],
])('one retry on %s reads all that the network had failed', async (_, address, retry, reads) => {
  const app = await openApp(`#/pages/${address}`, { as: shopper, offline: true })
  await app.see(retry)
  app.net.down = false
  await app.tap(retry)
  await settle()
  for (const action of reads) expect(app.sentTo(action), action).toHaveLength(1)
  await app.gone(retry)
})

test('an answer that lacks what the page reads of it can be tried again, instead of leaving skeletons', async () => {
  const report = vi.fn()
  vi.stubGlobal('reportError', report)
  let rows: string | null = null
  const ask = async () => ({ code: 200, msg: '', data: rows!.split(' ') })
  const record = useRecord(ask, { immediate: false })
  const list = usePagedList(ask, { immediate: false, pullDown: false })
  await Promise.all([record.load(), list.reload()])
  expect([record.failed, list.state, report.mock.calls.length]).toEqual([true, 'failed', 2])
  rows = '茶 米'
  await Promise.all([record.retry(), list.more()])
  expect([record.data, list.rows]).toEqual([
    ['茶', '米'],
    ['茶', '米'],
  ])
})
