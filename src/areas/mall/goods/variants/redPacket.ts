import { ref, watch } from 'vue'
import { useRecord } from '@/common/data/record'
import { request } from '@/config/request'
import { usePage } from '@/kit/pages'
import { mallCountError } from '../count'
import type { GoodsVariant } from '../variant'

/** Red-packet goods: their price and the buyer's first packet come with a second request. */
export function useRedPacketVariant() {
  const { query } = usePage<'pages/hbhl/goodsDetails'>()
  const offer = useRecord(
    () => request('goods_redbag_hl/goodsAmount', { goods_id: query.id ?? '', live_id: query.liveId ?? '' }),
    { once: true, silent: true },
  )
  const hbhlPopup = ref(false)
  watch(
    () => offer.data,
    data => (hbhlPopup.value = data?.is_first === 1),
  )

  const hbhlPrice = () => offer.data?.rhl_price ?? ''
  const variant: GoodsVariant = {
    source: 'mall',
    anchor: 'lid',
    marks: ['share'],
    rolls: true,
    favourite: true,
    price: () => ({ sign: '¥', amount: hbhlPrice() }),
    couponUnit: '¥',
    buttons: () => [{ text: '立即购买', action: 'buy' }],
    sheet: {
      price: () => ({ sign: '￥', amount: hbhlPrice() }),
      labels: { cart: '加入购物车', buy: '立即购买' },
      specActions: ['cart', 'buy'],
      countError: mallCountError,
      staysOpen: ['cart', 'login', 'region', 'bought'],
      purchase: () => ({ source: 'rhl' }),
      checkoutQuery: ({ hid = '' }) => ({ hid }),
    },
    share: { code: 'rhl_goods', card: 'hbhl', method: 'POST' },
  }
  return { variant, offer, hbhlPopup }
}
