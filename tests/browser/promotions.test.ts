import { expect, test } from 'vitest'
import { openAs, type Phone } from './merchantSteps.ts'
import { onPanel } from './sandbox.ts'

const button = ({ top }: Phone, name: string | RegExp) => top.getByRole('button', { name, exact: true }).last()
const tab = ({ top }: Phone, name: string) => top.getByRole('tab', { name })
const tapOnCard = ({ tap, card }: Phone, text: string, name: string) => tap(card(text).getByRole('button', { name }))

async function enterPassword(phone: Phone) {
  for (let digit = 0; digit < 6; digit++) await phone.tap(button(phone, '1'))
}
async function payByBalance(phone: Phone) {
  await phone.tapAll('能量余额', '去支付')
  await enterPassword(phone)
}

test('invitations count for their sender, cards change hands, and the balance agrees to the cent', async () => {
  const [sender, friend] = await Promise.all([
    openAs('13800000001', '#/pages/tabBar/index'),
    openAs('13800000002', '?phone=2#/pages/tabBar/index'),
  ])

  await sender.tap('一拼就赚')
  await sender.tap(tab(sender, '发起拼团'))
  await tapOnCard(sender, '云雾绿茶', '发起拼团')
  await sender.tapAll('邀请好友拼团', 'Sent')
  await sender.tap(button(sender, '关闭'))
  await tapOnCard(sender, '云雾绿茶', '我要拼团')
  await sender.page.waitForURL(/ypjz\/goodsDetails/)
  await sender.tap(button(sender, '我要拼团'))
  await sender.tap(button(sender, '确认拼团'))
  await payByBalance(sender)
  await sender.see('还差4人成团')

  await friend.tap(button(friend, '关闭')) // the notice of his travel ticket
  await friend.tap(button(friend, '扫一扫'))
  await friend.tap('Allow')
  await friend.see('READ_EXTERNAL_STORAGE')
  await friend.tap('Allow')
  await friend.tap(friend.page.getByText(/^Invitation pin_goods/))
  await friend.tap('我要拼团')
  await friend.tap(button(friend, '确认拼团'))
  await friend.tapAll('去支付', 'Paid')
  await friend.see('还差3人成团')

  await onPanel('Buying groups', 10, 'Fill up', { winner: '林间小鹿' })
  for (const phone of [sender, friend]) await phone.tap(tab(phone, '拼团记录'))
  await friend.see('拼中产品')
  await sender.see('团长奖励')
  for (const phone of [sender, friend]) await phone.backTo('tabBar/index')

  await sender.tap('红包壕礼')
  await tapOnCard(sender, '沃柑', '拆红包')
  await sender.tap(button(sender, '查看红包'))
  await sender.tapAll('邀请好友领现金', 'Sent')
  await friend.tap(button(friend, '扫一扫'))
  await friend.tap(friend.page.getByText(/^Invitation rhl_goods/))
  await friend.tap(button(friend, '关闭红包'))
  await friend.tap('立即购买')
  await friend.tap(friend.top.locator('.van-popup').getByText('立即购买'))
  await friend.tapAll('提交订单', '微信付款', '去支付', 'Paid')
  await friend.see('支付成功')
  await sender.page.reload()
  await sender.tap(button(sender, '立即提现'))
  await sender.tap('确定')
  await sender.see('提现成功')

  await sender.go('free/sendUser')
  await sender.fill('请输入受赠者手机号', '13800000002')
  await sender.tapAll('搜索', '林间小鹿')
  await sender.fill('请输入数量', '5')
  await sender.tapAll('确定转赠', '去购买', '山有木兮, bound to 13800000001', '确定购买', '去支付')
  await sender.see('Payment window: ¥29.70')
  await sender.tap('Paid')
  await sender.see('剩余9.9福利卡：5')
  await sender.tapAll('确定转赠', '确定')
  await enterPassword(sender)
  await sender.page.waitForURL(/hbhl\/hbhl/)
  await friend.go('free/record')
  await friend.see('收到山有木兮的转赠')

  // 520.00, the group's red packet of 3.00 and organiser's award of 5.00, and 5.20 + 5.00 from the oranges.
  await sender.go('tabBar/user')
  await expect.poll(() => sender.top.textContent()).toContain('538.20')
})
