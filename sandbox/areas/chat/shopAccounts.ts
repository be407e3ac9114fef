import { simulatedAccounts } from '../../services/chat/accounts'
import { shops } from '../mall/shops'

const answers: [RegExp, string][] = [
  [/发货|物流|快递/, '付款后 48 小时内发货，物流可以在订单详情里查看哦'],
  [/退|换|售后/, '收货七天内可以在订单里申请退换，我们看到会马上处理[抱拳]'],
  [/优惠|便宜|券/, '店铺首页有优惠券可以领，下单时会自动抵扣'],
]

// 联系卖家 opens the account "shop_<id>". It bears the shop's name and answers by itself.
simulatedAccounts.set('shop', id => {
  const shop = shops.get(id)
  if (!shop) return undefined
  const greeting = `您好，这里是${shop.name}，已经收到您的消息，请稍等[微笑]`
  return {
    nickname: shop.name,
    avatar: shop.picture,
    answer: text => answers.find(([topic]) => topic.test(text))?.[1] ?? greeting,
  }
})
