/*
 * Lists the welfare card pages with the account and query to open them with.
 */
import type { PageSample } from '../../../core/pages'

const as = '13800000003'

/**
 * The `buy` sample's price has to agree with `cardPrice`: 990 cents are 9.90.
 */
export const pages: PageSample[] = [
  { route: 'pages/free/vipCard', as },
  { route: 'pages/free/sendUser', as },
  { route: 'pages/free/send', as, query: { userid: 2, phone: '13800000002' } },
  { route: 'pages/free/buy', as, query: { price: '9.90', num: 3 } },
  { route: 'pages/free/record', as },
  { route: 'pages/free/statistics', as },
  { route: 'pages/free/fans', as },
  { route: 'pages/free/daili', as },
]
