/*
 * Runs the statistics pages of two promotions, group buying and red packets, as one user against
 * the sandbox host. The tests tap through tabs, cards and log pages, then compare what is shown,
 * the address and the record of sent requests. Rows changed directly in the sandbox tables stand
 * for events the open page has not been told about.
 */
import user from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { goodsNamed } from '../../../sandbox/areas/mall/goods'
import { buyingGroups } from '../../../sandbox/areas/promotion/groupBuy/groups'
import { addMember } from '../../../sandbox/areas/promotion/groupBuy/settlement'
import { isAt } from '../../support/address'
import { openApp } from '../../support/app'
import { cardWith, pullDown, tapOnCard } from '../../support/steps'
import { veteran } from '../invitationSteps'

test('a pull-down reads the total and the visible tab of the group statistics again', async () => {
  const app = await openApp('#/pages/ypjz/statistics', { as: veteran })
  await app.see('13.70')
  await app.press('参与拼团', 'tab')
  await app.see('发起人：喜洲粑粑')
  // Changes the group behind the open page, so the total can go from 13.70 to 16.90 only if the
  // pull-down asks the host again.
  addMember(buyingGroups.get(2)!, { user: 3 }, 1)
  await pullDown()
  await app.see('16.90')
  // One recordIndex request came from opening the tab and one from the pull-down. The tab that was
  // left keeps its single initIndex request.
  expect(app.sentTo('goods_pin_stat/recordIndex')).toHaveLength(2)
  expect(app.sentTo('goods_pin_stat/initIndex')).toHaveLength(1)
})

test('only a full group shows its awards and what each member got', async () => {
  const app = await openApp('#/pages/ypjz/statistics', { as: veteran })
  await tapOnCard('云雾绿茶', '查看明细')
  await app.see('5.00元')
  await app.see('拼中产品')
  app.back()
  await tapOnCard('拼团失败', '查看明细')
  await isAt('ypjz/joinLog?pid=7&status=2')
  await app.see('山有木兮')
  await app.gone(/团长奖励|拼团失败/)
})

test('the red-packet rows lead to their logs, and the orders follow their tab', async () => {
  const { id, title } = goodsNamed('晴雨伞')
  const app = await openApp('#/pages/hbhl/statistics', { as: veteran })
  await user.click(await cardWith(title, '参与活动人数7人'))
  await isAt(`hbhl/rewardLog?id=${id}`)
  app.back()
  await app.press('我是用户', 'tab')
  await app.tap('已提现红包金额：53.88元')
  await app.see('+23.88')
  app.back()
  await tapOnCard(title, title)
  await app.press('已到账', 'tab')
  await app.gone('待付款')
  // Comparing the whole list also rules out extra requests, such as one repeated for status 0.
  expect(app.sentTo('goods_redbag_hl_stat/userOrderndex')).toEqual([
    { page: '1', goods_id: String(id), status: '0' },
    { page: '1', goods_id: String(id), status: '1' },
  ])
})
