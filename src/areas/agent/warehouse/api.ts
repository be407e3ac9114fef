import type { Station } from '@/common/logistics/api'
import type { Id, PageOf } from '@/config/request'
import type { Figure } from '../api'

type InWarehouse = { cloud_store_id: Id }
/** "2025-06-01 14:30"; empty: no limit. */
export type TimeRange = { start_at: string; end_at: string }

declare module '@/config/request' {
  interface Api {
    'cloud_store/home': { send: InWarehouse; reply: WarehouseHome }
    'cloud_store/goodsIndex': { send: { page: number; keyword?: string }; reply: PageOf<WarehouseGoods> }
    'cloud_store/depotGoodsIndex': { send: InWarehouse & { page: number }; reply: PageOf<StockRow> }
    'cloud_store/searchConf': { send: InWarehouse; reply: { goods_list: GoodsOption[] } }
    'cloud_store/purchaseIndex': { send: RecordQuery & { type: string }; reply: CountedPage<IncomingRecord> }
    /** With `status` it lists the orders to fulfil, otherwise what has left the warehouse. */
    'cloud_store/shippingIndex': OutgoingList | OrderList
    'cloud_store/deliverGoodsIndex': { send: InWarehouse; reply: ShippableGoods[] }
    /** Ships from the stock, or with `order_id` fulfils an order. */
    'cloud_store/deliver': { send: NewShipment | OrderDelivery }
    /** In these three `order_id` is the shipment's id. */
    'cloud_store/shippingShow': { send: { order_id: Id }; reply: ShippingRecord }
    'cloud_store/shippingUpdate': { send: { order_id: Id } & ShipmentReceiver }
    'cloud_store/shippingCancel': { send: { order_id: Id } }
    'cloud_store/expressInfo': { send: InWarehouse & { order_id: Id }; reply: { express_list: Delivery[] } }
    'cloud_store/giveUserHistory': { send: InWarehouse & { page: number }; reply: PageOf<EarlierReceiver> }
    'cloud_store/giving': {
      send: InWarehouse & { csg_id: Id; goods_count: string; receive_id: Id; pay_password: string }
    }
    'cloud_store/settleIndex': {
      send: InWarehouse & { page: number; goods_id: Id; money_type: MoneyKind | '' }
      reply: PageOf<Settlement> & { total_amount: Figure }
    }
  }
}

/** `hid` is the warehouse's id. */
type ByWarehouse = { query: { hid: Id } }
/** `gid` is the goods to preselect, `oid` an earlier shipment. Either may be empty. */
type ShipmentInputs = { query: { gid: Id; hid: Id; oid: Id } }

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/house/index': ByWarehouse
    'pages/house/houseList': ByWarehouse
    'pages/house/houseGoodsList': ByWarehouse
    'pages/house/buyList': ByWarehouse
    'pages/house/outList': ByWarehouse
    'pages/house/outGoods': ShipmentInputs
    'pages/house/outGoodsEdit': ShipmentInputs
    /** `type` is the first tab: 1 all, 2 to ship, 3 shipped. */
    'pages/house/orderList': { query: { hid: Id; type?: 1 | 2 | 3 } }
    'pages/house/moneyRecord': ByWarehouse
    'pages/house/sendUser': ByWarehouse
    'pages/house/send': { query: { userid: Id; hid: Id } }
  }
}

declare module '@/kit/storage' {
  interface Stored {
    /** The stock that the user is about to give away. */
    houseSendItem: StockRow
  }
}

/* ---- stock ---- */

export interface WarehouseHome {
  /** All that came in. */
  total_count: number
  stock_count: number
  /** All that went out. */
  sales_count: number
  /** The rules for gifts. */
  give_intro: string
}

/** Goods that a warehouse can hold, whether or not this one has any. */
export interface WarehouseGoods {
  goods_id: Id
  goods_image: string
  goods_name: string
  sales_count: number
  price: string
}

export interface StockRow extends Omit<WarehouseGoods, 'price'> {
  /** The id of this SKU in this warehouse, sent as `csg_id`. */
  id: Id
  sku_id: Id
  sku_name: string
  stock_count: number
  can_give_count: number
}

export interface GoodsOption {
  id: Id
  title: string
}

export interface ShippableGoods extends GoodsOption {
  goods_id: Id
  stock_count: number
}

export interface EarlierReceiver {
  id: number
  avatar: string
  nickname: string
}

/* ---- records of what came in and went out ---- */

/** `csg_id` and the ways are lists joined by ",". */
export type RecordQuery = InWarehouse & TimeRange & { page: number; csg_id: string; keyword: string }
/** `goods_count` is the sum over all pages. */
export type CountedPage<Row> = PageOf<Row> & { goods_count: number }

export interface MovedGoods {
  goods_image: string
  goods_name: string
  sku_name: string
  goods_count: number
  created_at: string
}

export interface IncomingRecord extends MovedGoods {
  order_sn?: string | null
  /** Only for a gift. */
  giver_info?: { nickname: string } | null
}

export type ShipmentReceiver = Record<'receive_name' | 'receive_tel' | 'receive_address' | 'receive_message', string>
export type NewShipment = InWarehouse &
  ShipmentReceiver & { csg_id: Id; goods_count: string | number; pay_password: string }

export interface ShippingRecord extends MovedGoods, Omit<ShipmentReceiver, 'receive_message'> {
  id: Id
  goods_id: Id
  /** 0 shipped to an address, 1 given to a user. */
  receive_type: number
  receive_message?: string | null
  /** 0 pending, 1 shipped, 4 its cancellation is under review. */
  status: number
  express_name: string
  express_no: string
}

export interface OutgoingList {
  send: RecordQuery & { receive_type: string }
  reply: CountedPage<ShippingRecord>
}

/* ---- orders to fulfil, and what they earn ---- */

export interface OrderList {
  send: InWarehouse & TimeRange & { page: number; goods_id: Id; status: '' | 1 | 2 }
  reply: PageOf<WarehouseOrder>
}

export interface WarehouseOrder {
  order_id: Id
  order_sn: string
  /** 1 waits to be shipped; 2, 3 and 4 have been. */
  status: number
  status_text: string
  order_goods: { goods_image: string; goods_name: string; sku_num: number }[]
  /** The beans that were deducted. */
  cheng_dou_amount: Figure
  true_pay: string
  /** The host's spelling. */
  reveive_info: { name: string; phone: string; full_address: string }
  deliver_at: string
  created_at: string
}

export type DeliveryWay = '快递配送' | '用户自提' | '其他配送'
/** `express_value` is the tracking number, the note for a pick-up, or the carrier's phone. */
export type OrderDelivery = InWarehouse & { order_id: Id; express_name: DeliveryWay; express_value: string }

export interface Delivery {
  express_name: string
  /** Only for a courier. */
  express_track?: { list?: Station[] | null } | null
  /** The host's spelling of `express_value`. */
  express_vlaue: string
}

export type MoneyKind = 'cheng_dou' | 'balance'

export interface Settlement {
  order_sn: string
  settle_amount: string
  payee_username: string
  settle_at: string
}
