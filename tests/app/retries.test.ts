import { expect, test } from 'vitest'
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
