import type { Handlers } from '../../../core/handlers'
import { picture } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { dateTime } from '../../../core/time'
import { findSoldOrder, ownOrder } from '../orders'
import { couriers, parcelsOf, shipmentOf, stationsOf } from './shipments'

export const logisticsActions = {
  'order_operate/checkLogisticsGoods': ({ order_id }, { user, origin }) => {
    const order = findSoldOrder(user, order_id) ?? ownOrder(user, order_id)
    return parcelsOf(order).map(({ courier, number, line }) => {
      const shipment = shipmentOf(number)
      return {
        goods_logstic: {
          gl_status: shipment ? stationsOf(shipment)[0]!.state : 0,
          gl_express_name: courier,
          gl_courier_number: number,
          receive_tel: order.to.phone,
        },
        goods: { thumb: picture(order.lines[line]!.sku.picture, origin) },
      }
    })
  },
  'common/expressQuery': ({ express_no }) => {
    const shipment = shipmentOf(express_no.trim()) ?? refuse('查询不到该单号的物流信息')
    const list = stationsOf(shipment).map(({ at, text }) => ({ status: text, time: dateTime(at) }))
    return { number: shipment.id, expName: shipment.courier, list }
  },
  'order_operate/logisticsCode': () => couriers,
} satisfies Partial<Handlers>
