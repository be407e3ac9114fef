import type { QuantityTag } from '@/areas/mall/goods/api'
import type { Handlers } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { goodsNamed } from '../../mall/goods'

const tag = (title: string, value: number, disable: 0 | 1 = 0): QuantityTag => ({ title, value, disable })

/** Mall goods that take part in the programme, by the id of the goods. Amounts in cents. */
export const redPacketGoods = table<{ id: number; price: number; firstPacket: number; tags?: QuantityTag[] }>(
  'red-packet goods',
  () => [
    {
      id: goodsNamed('晴雨伞').id,
      price: 3500,
      firstPacket: 888,
      tags: [tag('1把尝鲜', 1, 1), tag('2把家用', 2), tag('5把送礼', 5)],
    },
    { id: goodsNamed('黄油曲奇').id, price: 3800, firstPacket: 666, tags: [tag('1盒', 1), tag('3盒', 3)] },
    { id: goodsNamed('沃柑').id, price: 2690, firstPacket: 520 },
  ],
)

/** What a user has collected for some goods so far, in cents. */
export const redPackets = table<{ id: number; user: number; goods: number; amount: number }>('red packets of goods')

export const redPacketActions = {
  'goods_redbag_hl/goodsAmount': ({ goods_id }, { visitor }) => {
    const { id, price, firstPacket } = redPacketGoods.get(goods_id) ?? refuse('该商品未参加红包壕礼')
    const isFirst = visitor && !redPackets.find(packet => packet.user === visitor.id && packet.goods === id)
    if (isFirst) redPackets.add({ user: visitor.id, goods: id, amount: firstPacket })
    return { rhl_price: yuan(price), is_first: isFirst ? 1 : 0, amount: yuan(firstPacket) }
  },
} satisfies Partial<Handlers>
