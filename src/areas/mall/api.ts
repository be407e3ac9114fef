import type { PartnerGoods, PointsGoods } from '@/common/goods/api'
import type { PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'goods/integralIndex': { send: GoodsSearch; reply: PageOf<PointsGoods> }
    'goods/dailiIndex': { send: GoodsSearch; reply: PageOf<PartnerGoods> }
  }
}

export interface GoodsSearch {
  keyword: string
  order: 'recommend' | 'sales' | 'price'
  desc: 'asc' | 'desc'
  page: number
}
