/*
 * Lists regions for the area picker through `regionsUnder`, and refuses both payment actions with
 * the same message.
 */
import type { Handlers } from './host'
import { refuse } from './refuse'
import { regionsUnder } from './regions'

export const order = {
  'cart/getAreaDatas': ({ pid, level }) => regionsUnder(pid, Number(level)),
  'order/canPayType': () => refuse('订单不存在'),
  'order/orderPay': () => refuse('订单不存在'),
} satisfies Partial<Handlers>
