import type { Route } from '@/routes'
import type { ShopId, ShopType } from './api'
import { onlineComments, storeComments, type CommentKind } from './comments/kinds'
import { onlineShelf, storeShelf, type ShelfKind } from './goods/storeList/kinds'
import { onlineOrders, storeOrders, type OrderKind } from './orders/kinds'

/** A page with its query, for `openPage(...destination)`. */
type Destination = [route: Route, query?: { shopId: ShopId }]

/** What differs between an online shop and a store, so that no page compares the shop's type. */
export interface ShopKind {
  type: ShopType
  /** The title of the onboarding steps. */
  onboardingTitle: string
  /** The list in "shop/config" that holds this kind's categories. */
  categories: 'online_cate_list' | 'offline_cate_list'
  /** Its address comes from the map, and it has opening hours. */
  hasPremises: boolean
  goodsList: (id: ShopId) => Destination
  newGoods: (id: ShopId) => Destination
  /** The store's goods list, which can also show an online shop. */
  shelf: ShelfKind
  orders: OrderKind
  comments: CommentKind
  orderDetail: 'pages/business/order/orderDetail1' | 'pages/business/order/orderDetail'
  olderRefund: 'pages/business/order/afterOrderDetail' | 'pages/business/order/afterOrderDetailoffline'
  /** The mini program's page that a shared card opens. */
  cardPath: (id: ShopId) => string
}

export const onlineShop: ShopKind = {
  type: 1,
  onboardingTitle: '线上商家认证',
  categories: 'online_cate_list',
  hasPremises: false,
  goodsList: shopId => ['pages/business/manageGoods/goods', { shopId }],
  newGoods: shopId => ['pages/business/manageGoods/addGoods', { shopId }],
  shelf: onlineShelf,
  orders: onlineOrders,
  comments: onlineComments,
  orderDetail: 'pages/business/order/orderDetail1',
  olderRefund: 'pages/business/order/afterOrderDetail',
  cardPath: id => `/pagesGoods/goods/shop/shop?id=${id}`,
}

export const store: ShopKind = {
  type: 2,
  onboardingTitle: '线下商家认证',
  categories: 'offline_cate_list',
  hasPremises: true,
  goodsList: () => ['pages/business/goodsManage/goodsManage'],
  newGoods: () => ['pages/business/goodsManage/publishGoods'],
  shelf: storeShelf,
  orders: storeOrders,
  comments: storeComments,
  orderDetail: 'pages/business/order/orderDetail',
  olderRefund: 'pages/business/order/afterOrderDetailoffline',
  cardPath: id => `/pagesAround/around/index?id=${id}`,
}

/** Any type but 2 counts as an online shop. */
export const kindOf = (type: unknown) => (Number(type) === 2 ? store : onlineShop)
