import { h, type VNode } from 'vue'
import AudienceRow from '@/components/live/AudienceRow.vue'
import { request, type PageOf } from '@/config/request'
import type { Visitor } from './api'
import PacketRow from './PacketRow.vue'
import SaleRow from './SaleRow.vue'
import ValueRow from './ValueRow.vue'

export interface DetailList<Row = unknown> {
  ask(id: string, page: number, tab: number): Promise<{ code: number; msg: string; data: PageOf<Row> }>
  row(row: Row, tab: number): VNode
  tabs?: string[]
}
/** Ties a list's row to the reply of its action. */
const detailList = <Row>(list: DetailList<Row>): DetailList => list

const personRow = (user: Visitor['user'], notes: string[]) => h(AudienceRow, { user, notes, class: 'card py-3 px-3!' })
const visitorRow = ({ user, share_count, integral_amount }: Visitor, enteredAt: string) =>
  personRow(user, [`进入时间：${enteredAt}`, `邀请人数：${share_count}人`, `积分奖励：${integral_amount}`])

/** The detail pages, by the last part of their routes. */
export const detailLists = {
  viewCount: detailList({
    ask: (history_id, page) => request('live_stat/watchIndex', { history_id, page }),
    row: visitor => visitorRow(visitor, visitor.created_at),
  }),
  fans: detailList({
    tabs: ['粉丝', '代理'],
    ask: (history_id, page, tab) =>
      request(tab ? 'live_stat/bindFixedIndex' : 'live_stat/bindTempIndex', { history_id, page }),
    row: ({ user, bind_at }) => personRow(user, [`下单时间：${bind_at}`]),
  }),
  giftList: detailList({
    ask: (history_id, page) => request('live_stat/giveIndex', { history_id, page }),
    row: entry => h(ValueRow, { entry, image: entry.image }),
  }),
  redbag: detailList({
    ask: (history_id, page) => request('live_stat/sendRedbagIndex', { history_id, page }),
    row: packet => h(PacketRow, { packet }),
  }),
  goodsIncome: detailList({
    tabs: ['待收货', '已收货'],
    ask: (history_id, page, status) => request('live_stat/goodsIndex', { history_id, page, status }),
    row: (sale, tab) => h(SaleRow, { sale, showsBuyer: tab === 0 }),
  }),
  invite: detailList({
    ask: (watch_history_id, page) => request('live_stat/viewerShareIndex', { watch_history_id, page }),
    row: visitor => visitorRow(visitor, visitor.enter_at),
  }),
  reward: detailList({
    ask: (watch_history_id, page) => request('live_stat/viewerGiveIndex', { watch_history_id, page }),
    row: entry => h(ValueRow, { entry }),
  }),
  income: detailList({
    ask: (watch_history_id, page) => request('live_stat/viewerIncomeIndex', { watch_history_id, page }),
    row: entry => h(ValueRow, { entry }),
  }),
}
