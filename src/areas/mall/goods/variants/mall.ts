import type { MallGoods } from '@/common/goods/api'
import type { Sku } from '../api'
import { mallCountError } from '../count'
import type { GoodsVariant, Price } from '../variant'

export const mallSkuPrice = (sku: Sku): Price => ({ sign: '￥', amount: sku.no_sku_price, member: sku.sku_price })

export const mall: GoodsVariant = {
  source: 'mall',
  anchor: 'lid',
  scanToPay: true,
  marks: ['share', 'cart'],
  rolls: true,
  favourite: true,
  chat: true,
  preWrap: true,
  preview: ({ thumb, title, price, no_price }: MallGoods) => ({
    multi_images: [thumb],
    long_title: title,
    price,
    no_price,
  }),
  price: ({ no_price = '', price }) => ({ sign: '¥', amount: no_price, member: price }),
  couponUnit: '¥',
  buttons({ source }) {
    if (source === 'houseIn') return [{ text: '进货', action: 'buy' }]
    if (source === 'bill') return [{ text: '立即申购', action: 'apply' }]
    return [
      { text: '加入购物车', action: 'cart' },
      { text: '立即购买', action: 'buy' },
    ]
  },
  sheet: {
    price: mallSkuPrice,
    labels: { cart: '加入购物车', buy: '立即购买', apply: '立即申购' },
    specActions: ['buy'],
    countError: mallCountError,
    staysOpen: [],
    purchase: ({ source, hid = '' }) => ({
      source: source === 'houseIn' ? 'cloud_store_in' : 'mall',
      cloud_store_id: hid,
    }),
    checkoutQuery: ({ hid = '' }) => ({ hid }),
  },
  share: { code: 'mall_goods', card: 'mall', method: 'GET', resizesPicture: true, poster: { renew: false } },
}
