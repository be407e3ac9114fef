import type { Receiver } from '@/common/address/receiver'
import { ismobile } from '@/common/account/formats'
import { firstProblem } from '@/common/data/checks'
import { typedCount } from '@/common/data/quantity'
import type { Id } from '@/config/request'
import { settings } from '@/config/settings'
import type { ShippableGoods } from '../api'

/** The host still lists stock of these goods, but has none left to ship. */
const soldOutGoodsId = 2191
export const isSoldOut = (goods?: { goods_id: Id }) => Number(goods?.goods_id) === soldOutGoodsId
export const soldOutNotice = `十分抱歉，此商品仓库已经发空咯，可以联系客服（${settings.servicePhone}）兑换其它云仓产品，谢谢！`

export const messageLength = 30

/** "again" repeats an earlier shipment; "edit" changes the receiver of a pending one. */
export type ShipmentMode = 'new' | 'again' | 'edit'

export interface ShipmentDraft {
  mode: ShipmentMode
  goodsArray: ShippableGoods[]
  /** Undefined while none is chosen. */
  goods?: Pick<ShippableGoods, 'goods_id' | 'stock_count'>
  sendCount: string
  receiver: Receiver
  message: string
}

/** The first thing that is wrong. An edited shipment's pieces have left the stock, so they aren't checked against it. */
export function firstFault({ mode, goodsArray, goods, sendCount, receiver, message }: ShipmentDraft) {
  const takesStock = mode !== 'edit'
  return firstProblem([
    [takesStock && !goodsArray.length, '暂无可发货商品'],
    [!goods, '请选择发货商品'],
    [isSoldOut(goods), soldOutNotice],
    [takesStock && !typedCount(sendCount), '请输入正确的发货数量'],
    [takesStock && Number(sendCount) > (goods?.stock_count || 0), '发货数量不得大于库存数量'],
    [!receiver.name, '请输入收件人姓名'],
    [!ismobile(receiver.phone), '请输入正确的11位联系电话'],
    [mode === 'new' && !receiver.addressName, '请选择所在区域'],
    [!receiver.addressDetail, '请输入详细地址'],
    [message.length > messageLength, '发货留言最多30字'],
  ])
}
