/*
 * Makes the refunds that the table starts with, from short stories that give an order, a state and
 * the wording. Ids and times are derived from a story's place in its list, so moving a story
 * changes both. The shopper's and the merchants' stories go through the same conversion.
 */
import { day, hour } from '../../../core/time'
import { shopRefundStories } from '../../merchant/refunds/seed'
import { seededReturns } from '../logistics/seed'
import { orders } from '../orders'
import type { Refund } from './refunds'

export type Story = [
  order: number,
  state: Refund['state'],
  type: Refund['type'],
  reason: string,
  explanation: string,
  more?: Partial<Refund>,
]

/**
 * These refunds name no single goods and so cover the whole order, which is why the parcel lists
 * every line.
 */
const parcel = (order: number, { courier, number }: (typeof seededReturns)[number]) => ({
  parcels: [{ courier, number, goods: orders.get(order)!.lines.map(line => line.goods.id) }],
})

/** The shopper's refunds, the newest first: every state of both types, and more than a page of them. */
export function firstRefunds(): Refund[] {
  const stories: Story[] = [
    [2005, 1, 1, '快递无跟踪记录', '物流好几天没有更新了，不想再等。', { pictures: ['pic/package.png'] }],
    [2020, 4, 2, '多拍/错拍/不想要', '家里人也买了一份，没有拆封。'],
    [2021, 4, 2, '其他', '颜色和房间不太搭，包装都在。', parcel(2021, seededReturns[0]!)],
    [2006, 5, 1, '未到店消费', '行程有变，去不了了。'],
    [1006, 3, 2, '其他', '用了两次觉得不合适。', { remark: '商品已使用，影响二次销售，暂不支持退货。' }],
    [2022, 5, 2, '其他', '收到时边角有磕碰。', parcel(2022, seededReturns[1]!)],
    [1007, 2, 1, '未按承诺时间发货', '说好两天内发货的。'],
    [1008, 2, 2, '多拍/错拍/不想要', '拍错规格了。'],
    [1009, 3, 1, '缺货', '客服说要等补货。', { remark: '商品已补货并发出，请留意物流。' }],
    [1018, 2, 1, '快递无跟踪记录', '查不到物流。'],
    [1019, 2, 1, '多拍/错拍/不想要', '手滑多拍了一件。'],
    [1020, 3, 1, '其他', '刚买完就降价了。', { remark: '已为您补发福利券，订单不再退款。' }],
  ]
  // The second list starts at 101, so the first must stay within 100 stories for the ids to be
  // unique.
  return [...refundsFrom(stories, 1), ...refundsFrom(shopRefundStories(), 101)]
}

/** Each was applied for a day before the one above it. */
function refundsFrom(stories: Story[], firstId: number): Refund[] {
  return stories.map(([order, state, type, reason, explanation, more], index) => {
    const appliedAt = Date.now() - index * day - 5 * hour
    // States 1 and 2 were never decided on by the merchant.
    const decidedAt = state > 2 ? appliedAt + 2 * hour : undefined
    // At index 3 the application is 77 hours old, so a return paid after 72 hours lies 5 hours
    // back. At index 2 it is 53 hours old, and the same payout would lie in the future.
    const refundedAt = state === 5 ? appliedAt + (type === 1 ? 2 : 72) * hour : undefined
    const times = { appliedAt, decidedAt, refundedAt }
    return {
      id: firstId + index,
      order,
      state,
      type,
      reason,
      explanation,
      pictures: [],
      parcels: [],
      ...times,
      ...more,
    }
  })
}
