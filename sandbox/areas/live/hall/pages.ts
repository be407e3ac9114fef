/*
 * Lists the hall's pages with what each needs to open with content: an account, a query, page data
 * or stored values. Many of the ids point at seeded rows, so these samples depend on the numbering
 * in ../earlier and ../bookings/bookings.
 */
import type { PageSample } from '../../../core/pages'

/**
 * The account for most samples. Its name matches the field, so the entries can use the shorthand.
 */
const as = '13800000001'
/**
 * The same title and value pairs that settlementOf makes, with its first six titles in its order.
 * The constant's name is also the key under which the close page's sample stores it, so renaming
 * it changes that key.
 */
const liveFinish = Object.entries({
  直播时长: '01:12:36',
  观看人数: 1286,
  点赞数: 9420,
  新增粉丝: 37,
  礼物收入: '428.00',
  打赏收入: '66.60',
}).map(([title, value]) => ({ title, value }))

/**
 * Booking 1, packet 13 and live 101 are seeded rows. If those are renumbered, the queries have to
 * follow.
 */
export const pages: PageSample[] = [
  { route: 'pages/Live/showList', as },
  { route: 'pages/Live/liveBooking', as },
  { route: 'pages/Live/liveBookingDetail', as, query: { id: 1 } },
  { route: 'pages/Live/history', as },
  { route: 'pages/Live/liveUser', as, query: { id: 1702 } },
  { route: 'pages/Live/liveUserMine', as },
  { route: 'pages/Live/playVideo', as, query: { id: 103 } },
  { route: 'pages/Live/AnchorAuthentication', as: '13800000005' },
  { route: 'pages/Live/AuthenticationSussess', as, data: { name: '陈守业', idcard: '53290119800101001X' } },
  { route: 'pages/Live/unblocking', as: '13800000008' },
  { route: 'pages/Live/goods-choose', as, query: { live_id: 1001 } },
  { route: 'pages/Live/goods-delete', as, query: { live_id: 1001 } },
  { route: 'pages/Live/fans', as, query: { type: 2 } },
  { route: 'pages/Live/black', as: '13800000003' },
  { route: 'pages/Live/blackAdd', as },
  { route: 'pages/Live/close', as, stored: { liveFinish, liveFinishCover: 'pic/sunflower.png' } },
  { route: 'pages/Live/redbagDetail', as, query: { id: 13 } },
  { route: 'pages/Live/statistics/statistics', as },
  ...(['viewCount', 'fans', 'giftList', 'redbag', 'goodsIncome'] as const).map((name): PageSample => ({
    route: `pages/Live/statistics/${name}`,
    as,
    query: { id: 101 },
  })),
  // 6 is user 1's visit to the live 102.
  ...(['invite', 'reward', 'income'] as const).map((name): PageSample => ({
    route: `pages/Live/statistics/${name}`,
    as,
    query: { id: 6 },
  })),
]
