import { cardPicture } from '@/common/share/outside'
import type { ShareSubject } from '@/components/share/ShareWithCode.vue'
import type { ShopInfo } from './api'

export const shopShareSubject = ({ shop_id, shop_name, shop_headimage }: ShopInfo): ShareSubject => ({
  code: { key: shop_id, source: 'shop_home' },
  title: shop_name,
  image: cardPicture(shop_headimage),
  poster: {
    kind: 'shop',
    phrase: '我在澄岫视界发现了一家好店，快来逛逛吧',
    content: share_url => ({ shop: { shop_name, shop_main_image: shop_headimage, share_url } }),
    renew: true,
    showsReason: true,
  },
})
