import type { PartnerGoods } from '@/common/goods/api'
import { countError, stepCount } from '../count'
import type { GoodsVariant } from '../variant'

export const partner: GoodsVariant = {
  source: 'daili',
  marks: ['cart'],
  chat: true,
  preview: ({ gd_main_figure, g_name, g_price }: PartnerGoods) => ({
    multi_images: [gd_main_figure],
    long_title: g_name,
    no_price: g_price,
  }),
  price: ({ no_price = '' }) => ({ sign: '¥', amount: no_price }),
  couponUnit: '¥',
  buttons: () => [{ text: '立即购买', action: 'buy' }],
  sheet: {
    price: ({ no_sku_price }) => ({ sign: '￥', amount: no_sku_price }),
    labels: { buy: '立即购买' },
    specActions: ['buy'],
    stepper: { step: stepCount, minus: '－' },
    countError,
    staysOpen: ['region'],
    purchase: () => ({ source: 'daili' }),
  },
}
