import { imgUrl } from '@/common/pictures/address'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { toCents, toDecimal } from '@/common/money'
import { accepted, request } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { recordWith } from '@/kit/shape'
import { withShop } from '../current'
import type { StoreDiscount, StoreOrderDetail } from './api'
import { fact, type Sheet, type SheetBlock } from './sheet'

export const awaitsVerification = ({ main_order }: StoreOrderDetail) => [1, 2].includes(main_order.status)

function stampOf(order: StoreOrderDetail) {
  if (awaitsVerification(order)) return imgUrl('business/s1.png')
  return [3, 4].includes(order.main_order.status) ? imgUrl('business/s2.png') : undefined
}

/** Points count here too, although they have a line of their own. */
const discounts: StoreDiscount[] = ['points_money', 'vip_money', 'coupon_money', 'redbag_money', 'lucky_money']

const goodsBlock = (store: StoreOrderDetail['shop_list'][number]): SheetBlock => ({
  title: '订单详情',
  goods: store.order_goods.map(line => ({
    picture: line.thumb,
    title: line.title,
    price: `￥${line.price}`,
    count: line.num,
  })),
  facts: [
    fact('商品总额', `￥${store.goods_total}`),
    fact('优惠方式/金额', `￥${toDecimal(discounts.reduce((sum, name) => sum + toCents(store[name]), 0))}`),
    fact('积分', `￥${store.points_money}`),
    fact('实付金额', `￥${store.true_pay}`, { isHighlighted: true }),
  ],
})

export function storeSheet(order: StoreOrderDetail): Sheet {
  const { buyer_mobile, order_sn, pay_type_text, pay_at, verify_at } = order.main_order
  const facts = [
    fact('联系人：', buyer_mobile),
    fact('订单编号：', order_sn, { isCopyable: true }),
    fact('支付方式：', pay_type_text),
    ...[fact('付款时间：', pay_at), fact('核销时间：', verify_at)].filter(({ value }) => value),
  ]
  return { blocks: [{ stamp: stampOf(order), facts }, ...order.shop_list.slice(0, 1).map(goodsBlock)] }
}

/** A store's order and its verification. */
export function useStoreOrder(order_id: string) {
  const record = useRecord(() => request('store_order/orderDetail', { order_id }, { isBusiness: 1 }), {
    once: true,
    shape: recordWith({ main_order: recordWith() }),
  })
  const { submit: check, busy } = useSubmit(
    async () => {
      const verifying = withShop(({ id }) =>
        request('order/verifyQrcode', { order_id, shop_id: id }, { isBusiness: 1, movesMoney: true }),
      )
      await accepted(verifying.finally(loading()))
      await record.load()
      if (!record.failed) return
      // The old record would offer the verification again, and the host would then call the guest's code used.
      record.data = undefined
      toast('核销成功')
    },
    { reread: record },
  )
  return { record, check, busy }
}
