import type { GoodsComment } from '@/areas/order/evaluation/api'
import type { Handlers } from '../../../core/handlers'
import { picture, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { evaluations } from '../../mall/evaluations'
import { skuName } from '../../mall/goods'
import { ownOrder } from '../orders'

function orderToEvaluate(user: Person, id: string | undefined) {
  const order = ownOrder(user, id)
  if (order.status === 4) refuse('该订单已评价')
  return order.status === 3 ? order : refuse('订单还不能评价')
}

export const evaluationActions = {
  'order_operate/addEvaluate': ({ order_id }, { user, origin }) =>
    orderToEvaluate(user, order_id).lines.map(line => ({
      goods_id: line.goods.id,
      goods: {
        thumb: picture(line.sku.picture, origin),
        title: line.goods.title,
        // Goods for points are commented on, but not rated.
        goods_star: line.goods.source === 'integral' ? 1 : 0,
      },
      attr_choose: skuName(line),
    })),
  'order_operate/commentStore': ({ order_id, goods_comments }, { user }) => {
    const order = orderToEvaluate(user, order_id)
    const comments: GoodsComment[] = JSON.parse(goods_comments)
    if (comments.map(one => one.goods_id).join() !== order.lines.map(line => line.goods.id).join())
      refuse('评价的商品与订单不符')
    if (comments.some(({ content }) => !content)) refuse('请填写评价内容')
    if (comments.some(({ star, images }) => !(star >= 1 && star <= 5) || images.length > 9)) refuse('评价内容有误')
    for (const { goods_id, star, content, images } of comments)
      evaluations.add({
        goods: goods_id,
        user: user.id,
        at: Date.now(),
        star,
        text: content,
        pictures: images,
        reply: '',
      })
    order.status = 4
    return null
  },
} satisfies Partial<Handlers>
