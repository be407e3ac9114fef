import { goodsNamed } from '../../mall/goods'
import { seededReturns } from '../../order/logistics/seed'
import type { Story } from '../../order/refund/seed'

/** The refunds of 13800000004's shops, with ids from 101: every state of both types. The third is past its deadline. */
export function shopRefundStories(): Story[] {
  const { courier, number } = seededReturns[2]!
  const pictures = ['pic/package.png', 'pic/teapot.png', 'pic/cookie.png']
  const parcels = [{ courier, number, goods: [goodsNamed('冷萃冻干').id] }]
  return [
    [3011, 1, 2, '其他', '外箱被压扁了，茶饼缺了一角，曲奇也碎了不少。', { pictures }],
    [3012, 1, 1, '多拍/错拍/不想要', '研磨度选错了，想重新拍。'],
    [3013, 1, 1, '其他', '瓶口有点渗漏。', { pictures: ['pic/sake.png'] }],
    [3014, 4, 2, '多拍/错拍/不想要', '花色和想的不太一样，没有用过。'],
    [3015, 4, 2, '多拍/错拍/不想要', '买重了，没有拆封。', { parcels }],
    [3016, 5, 1, '未按承诺时间发货', '等不及了。'],
    [3017, 5, 2, '其他', '罐子磕瘪了。'],
    [3018, 3, 1, '其他', '觉得有点甜。', { remark: '食品拆封后不支持退款。' }],
    [3019, 3, 2, '其他', '吃不完了。', { remark: '已过保质期，不支持退货。' }],
    [3020, 2, 1, '快递无跟踪记录', '一直没有物流信息。'],
    [3021, 2, 2, '多拍/错拍/不想要', '拍错口味了。'],
    [3036, 1, 1, '未到店消费', '改了行程，这次去不成了。', { appliedAt: Date.now() }],
    [3037, 5, 1, '付错商家', '本来想买另一家的。'],
  ]
}
