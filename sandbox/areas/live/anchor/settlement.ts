import type { SettlementEntry } from '@/areas/live/anchor/api'
import { yuan } from '../../../core/money'
import { userFollows } from '../audience'
import { donations } from '../money/gifts'
import { livePackets } from '../money/packets'
import { anchorOf, type Live } from '../rooms'

const sum = (amounts: number[]) => yuan(amounts.reduce((total, cents) => total + cents, 0))

export function settlementOf(live: Live): SettlementEntry[] {
  const anchorId = anchorOf(live).id
  const received = donations.filter(({ historyId }) => historyId === live.id)
  const newFans = userFollows.rows.filter(({ otherId, at }) => otherId === anchorId && at >= live.startedAt)
  return [
    { title: '直播时长', value: new Date((live.endedAt ?? Date.now()) - live.startedAt).toISOString().slice(11, 19) },
    { title: '观看人数', value: live.views },
    { title: '点赞数', value: live.likes },
    { title: '新增粉丝', value: newFans.length },
    { title: '礼物收入', value: sum(received.filter(one => one.giftId).map(one => one.cents)) },
    { title: '打赏收入', value: sum(received.filter(one => !one.giftId).map(one => one.cents)) },
    { title: '发出红包', value: sum(livePackets.filter(one => one.historyId === live.id).map(one => one.total)) },
  ]
}
