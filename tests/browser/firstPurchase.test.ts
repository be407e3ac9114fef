/*
 * Walks a newcomer from the home page to a paid order without a break. Buying is tried three
 * times: the first try leads to the login, the second to the choice of a region, and the third to
 * the order itself. The order needs an address, which is pasted as one text and recognised, and
 * the payment is confirmed on the sandbox's page.
 */
import { expect, test } from 'vitest'
import { openPhone } from './phone.ts'

test('a new user finds goods, logs in, enters an address, pays, and has one paid order', async () => {
  const { page, see, tap } = await openPhone('#/')
  // Several pages can be in the document at once, so the last visible field with the hint is
  // taken.
  const fill = (hint: string, text: string) => page.getByPlaceholder(hint).filter({ visible: true }).last().fill(text)
  // The button in the footer opens a popup, and the one in the popup confirms.
  const buy = async () => {
    await tap(page.locator('footer').getByText('立即购买').filter({ visible: true }).first())
    await tap(page.locator('.van-popup').getByText('立即购买').filter({ visible: true }))
  }

  await tap('云朵抱枕小熊 40cm')
  await buy()

  await tap('密码登录')
  await fill('请输入手机号/邮箱', '13800000006')
  await fill('请输入6到18位密码', '123456')
  await tap(page.getByRole('checkbox').last())
  await tap('一键注册/登录')

  await see('云朵抱枕小熊 40cm')
  await buy()
  for (const [prompt, place] of [
    ['选择省份', '云南省'],
    ['选择城市', '大理白族自治州'],
    ['选择区域', '大理市'],
  ] as const) {
    // The provinces are open from the start; cities and districts need a tap on their prompt.
    if (prompt !== '选择省份') await tap(prompt)
    await tap(place)
  }
  await tap('确定')
  await tap('确认')

  await buy()
  await tap('选择你的收货地址')
  await tap('添加收货地址')
  await tap('地址粘贴板')
  await fill(
    '试试粘贴收件人姓名、手机号、收货地址，可快速识别您的收货信息',
    '小白 13800000006 云南省大理白族自治州大理市古城人民路1号',
  )
  await tap('提交')
  await see('识别成功')
  await tap('保存')
  await tap('云南省大理白族自治州大理市古城人民路1号')

  await see('小白')
  await tap('提交订单')
  await tap('微信付款')
  await tap('去支付')
  await tap('Paid')
  await see('支付成功')
  await tap('查看订单')
  await see('买家已付款，等待卖家发货')

  // Only the hash may differ from the current address, which wouldn't load anything anew. The
  // reload makes sure that the list comes from the server.
  await page.goto(`${new URL(page.url()).origin}/#/pages/order/order_list`)
  await page.reload()
  await see('已付款')
  expect(await page.getByText('云朵抱枕小熊 40cm').filter({ visible: true }).count()).toBe(1)
})
