/*
 * Opens the membership pages as users in different states.
 */
import type { PageSample } from '../../../core/pages'

const member = '13800000001'
const nonMember = '13800000006'

/**
 * The queries point at seeded rows: gift win 1, the invitation code of user 3, and membership
 * 60005, whose refund is two steps along.
 */
export const pages: PageSample[] = [
  { route: 'pages/template/member_center/member_center', as: nonMember },
  { route: 'pages/template/member_center/member_center', as: member },
  { route: 'pages/template/member_center/vipGift', as: member },
  { route: 'pages/template/member_center/receive-award', as: member, query: { gift_log_id: 1 } },
  {
    route: 'pages/template/member_center/openvip',
    as: nonMember,
    query: { price: '199.00', default_invitation_code: 880003 },
  },
  { route: 'pages/template/set/vipPower', as: '13800000005', query: { vip_order_id: 60005 } },
]
