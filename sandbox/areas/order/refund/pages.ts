/*
 * Lists the refund pages to sample, with the user and query that each one opens with.
 */
import type { PageSample } from '../../../core/pages'

const as = '13800000001'
const order = { order_id: 2019, is_under: 1 }
/**
 * The second seeded story gets id 2: a return that is agreed but has no parcel yet, so addParcels
 * still accepts one.
 */
const awaitingParcel = { or_id: 2 }

export const pages: PageSample[] = [
  { route: 'pages/template/afterService/refundList', as },
  { route: 'pages/template/afterService/afterApply', as, query: order },
  { route: 'pages/template/afterService/afterDetail', as, query: awaitingParcel },
  { route: 'pages/template/afterService/logistics', as, query: awaitingParcel },
  { route: 'pages/template/AftersalesService/AfterSales', as, query: order },
  { route: 'pages/template/AftersalesService/refundApply', as, query: { or_id: 1, order_id: 2005, is_under: 1 } },
  { route: 'pages/template/AftersalesService/inputLogistics', as, query: awaitingParcel },
  { route: 'pages/template/AftersalesService/LogisticsNumber', as, query: awaitingParcel },
]
