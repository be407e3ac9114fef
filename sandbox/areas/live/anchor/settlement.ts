/*
 * Sums up one live as titled rows: its length, its audience, and the money that came in and went
 * out.
 */
import type { SettlementEntry } from '@/areas/live/anchor/api'
import type { Live } from '../rooms'
import { donationsOf, durationOf, newFansOf, packetsOf, salesOf, total } from '../statistics/figures'

export function settlementOf(live: Live): SettlementEntry[] {
  // Read once and split below: a donation with a giftId is gift income and one without is a tip,
  // so each row enters exactly one of the two sums.
  const received = donationsOf(live)
  return [
    { title: '直播时长', value: durationOf(live) },
    { title: '观看人数', value: live.views },
    { title: '点赞数', value: live.likes },
    { title: '新增粉丝', value: newFansOf(live).length },
    { title: '礼物收入', value: total(received.filter(one => one.giftId).map(one => one.cents)) },
    { title: '打赏收入', value: total(received.filter(one => !one.giftId).map(one => one.cents)) },
    { title: '发出红包', value: total(packetsOf(live).map(one => one.total)) },
    { title: '带货收益', value: total(salesOf(live).map(one => one.award)) },
  ]
}
