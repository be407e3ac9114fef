/*
 * Gives sample visits to the notice pages, one with two stored push messages, the second without a
 * title and already seen.
 */
import type { PageSample } from '../../../core/pages'
import { day } from '../../../core/time'

const as = '13800000001'
/**
 * Months count from zero here, so this is 8 April 2026, 01:30 UTC.
 */
const time = Date.UTC(2026, 3, 8, 1, 30)
const pushData = [
  { title: '订单已发货', content: '您的云雾绿茶已发出', extras: { type: 1, path: '/pages/order/order_list' }, time },
  { title: '', content: '今晚 23:00 系统维护，预计半小时', extras: { type: 0 }, isSee: true, time: time - day },
]

export const pages: PageSample[] = [
  { route: 'pages/chat/message/messageCate', as },
  { route: 'pages/chat/message/message', as: '13800000003', query: { key: 'income' } },
  { route: 'pages/chat/message/messageDetail', as, query: { id: 1 } },
  { route: 'pages/msg/notice', stored: { pushData } },
]
