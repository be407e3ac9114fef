declare module '@/config/request' {
  interface Api {
    'cart/getAreaDatas': { send: { pid: string | number; level: 1 | 2 | 3 }; reply: Region[] }
    'order/canPayType': {
      send: { table: string; order_id: string | number }
      reply: { can_pay_type: AllowedPayType[] }
    }
    'order/orderPay': {
      send: {
        pay_type: OrderPayType
        method: 'app'
        main_orderid: string | number
        table: string
        pay_password?: string
      }
      /** For the platform payments: the text that their window is opened with. */
      reply: string | null
    }
  }
}

export interface Region {
  id: number
  name: string
  pinyin: string
}
/** The host's names; only `order/orderPay` and the local shops' orders take the payment sheet's own. */
export type AllowedPayType = 'balance' | 'promotion' | 'wechat' | 'alipay'
export type OrderPayType = 'balance' | 'promotion' | 'wxpay' | 'alipay' | 'zero' | 'house'
