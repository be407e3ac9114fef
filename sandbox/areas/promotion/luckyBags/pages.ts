/*
 * Opens two wallet pages of the lucky bags as the same sample user.
 */
import type { PageSample } from '../../../core/pages'

export const pages: PageSample[] = [
  { route: 'pages/template/wallet/FuBaoGoods', as: '13800000001' },
  { route: 'pages/template/wallet/fubao', as: '13800000001' },
]
