/*
 * Lists the partner pages to sample, all for one user. The detail page appears once for each of
 * six applications, and the QR code page for two more.
 */
import type { PageSample } from '../../../core/pages'

const as = '13800000001'

export const pages: PageSample[] = [
  { route: 'pages/tools/partner/list', as },
  { route: 'pages/tools/partner/apply', as, query: { key: 'honey', type: 'goods' } },
  ...[1, 3, 4, 5, 6, 7].map((id): PageSample => ({ route: 'pages/tools/partner/detail', as, query: { id } })),
  { route: 'pages/tools/partner/underPay', as, query: { id: 1, source: 'detail' } },
  { route: 'pages/tools/partner/qrcode', as, query: { id: 9 } },
  { route: 'pages/tools/partner/qrcode', as, query: { id: 8 } },
]
