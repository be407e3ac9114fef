import type { PointsGoods } from '@/common/goods/api'
import type { Goods } from '../api'
import { countError, stepCountExactly } from '../count'
import type { GoodsVariant, Price } from '../variant'

const inPoints = ({ integral_price }: Pick<Goods, 'integral_price'>): Price => ({
  amount: integral_price ?? '',
  unit: '积分',
})

export const points: GoodsVariant = {
  source: 'integral',
  marks: ['share'],
  preview: ({ gd_main_figure, g_name, integral_price }: PointsGoods) => ({
    multi_images: [gd_main_figure],
    long_title: g_name,
    integral_price,
  }),
  price: inPoints,
  couponUnit: '积分',
  buttons: () => [{ text: '立即兑换', action: 'buy' }],
  sheet: {
    price: inPoints,
    labels: { buy: '立即兑换' },
    specActions: ['buy'],
    stepper: { step: stepCountExactly, minus: '－' },
    countError,
    staysOpen: ['login', 'region'],
    purchase: () => ({ source: 'integral' }),
  },
  share: { code: 'integral_goods', card: 'integral', method: 'POST', poster: { renew: true } },
}
