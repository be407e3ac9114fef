import type { Toggled } from '@/common/data/toggle'
import type { MallGoods } from '@/common/goods/api'
import type { PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'order_operate/collectList': { send: { page: number }; reply: PageOf<Favourite> }
    'order_operate/focusShop': { send: { page: number }; reply: PageOf<FollowedShop> }
    /** `date` is the day of the month, of one of the last seven days. */
    'order_operate/browseRecord': { send: { page: number; date: number }; reply: PageOf<MallGoods> }
  }
}
declare module '@/kit/events' {
  interface Events {
    /** Goods have been added to the favourites, or taken out. */
    favouriteChanged: Toggled
  }
}

export interface Favourite {
  goods_id: number
  goods: {
    thumb: string
    g_title: string
    /** The member price. */
    g_price: string
    no_g_price: string
  }
}
export interface FollowedShop {
  shop_id: number
  /** 1: sells online; any other: a local shop. */
  shop_type: number
  shop_headimage: string
  shop_name: string
}
