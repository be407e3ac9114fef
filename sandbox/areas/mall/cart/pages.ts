/*
 * Opens the cart page as two different accounts.
 */
import type { PageSample } from '../../../core/pages'

export const pages: PageSample[] = [
  { route: 'pages/cart/cart', as: '13800000001' },
  { route: 'pages/cart/cart', as: '13800000002' },
]
