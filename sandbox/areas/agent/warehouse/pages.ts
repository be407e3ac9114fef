/*
 * Lists sample visits to the warehouse pages, with the visitor, query and stored data for each.
 */
import type { PageSample } from '../../../core/pages'

const as = '13800000003'
/**
 * Requests refuse a warehouse of someone else, so this has to fit `as`.
 */
const query = { hid: 12 }
/**
 * 20 is what the first movements leave to give of item 1.
 */
const houseSendItem = { id: 1, goods_name: '山野土蜂蜜 500g 玻璃瓶装 冬蜜原浆', can_give_count: '20' }

/**
 * `oid` 7 matches the seeded shipment of the discontinued goods, 2191.
 */
export const pages: PageSample[] = [
  { route: 'pages/house/index', as, query },
  { route: 'pages/house/houseList', as, query },
  { route: 'pages/house/houseGoodsList', as, query },
  { route: 'pages/house/buyList', as, query },
  { route: 'pages/house/outList', as, query },
  { route: 'pages/house/outGoods', as, query: { ...query, gid: '', oid: '' } },
  { route: 'pages/house/outGoods', as, query: { ...query, gid: 2191, oid: 7 } },
  { route: 'pages/house/outGoodsEdit', as, query: { ...query, gid: 1, oid: 1 } },
  { route: 'pages/house/orderList', as, query: { ...query, type: 1 } },
  { route: 'pages/house/moneyRecord', as, query },
  { route: 'pages/house/sendUser', as, query },
  { route: 'pages/house/send', as, query: { ...query, userid: 2 }, stored: { houseSendItem } },
]
