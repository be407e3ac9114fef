/*
 * Holds the notices of all users, their categories and the contracts that wait for a signature.
 * The seed gives two notices to each common person, then adds rows for users 1, 2 and 3 that cover
 * many sources. The age of a row decides whether it starts as read, so the delays below also shape
 * the unread counts.
 */
import type { Notice } from '@/areas/chat/notices/api'
import { isCommonPerson, people } from '../../../core/people'
import { table } from '../../../core/tables'
import { day, hour, minute } from '../../../core/time'
import { awards, pastSignIns } from '../../promotion/signIn/past'

export const categories = {
  system: { title: '系统通知', icon: 'bell' },
  income: { title: '收益通知', icon: 'money-bag' },
  activity: { title: '活动通知', icon: 'party-popper' },
  approval: { title: '审批与合同', icon: 'memo' },
  feedback: { title: '反馈与投诉', icon: 'speech-balloon' },
}

/**
 * Times are in milliseconds, and a missing readAt means unread.
 */
export interface NoticeRecord extends Pick<Notice, 'id' | 'title' | 'content' | 'source' | 'source_id'> {
  user: number
  category: keyof typeof categories
  at: number
  readAt?: number
  /** The home tab shows it until it is read. */
  isPopup?: boolean
}

type Seed = [category: NoticeRecord['category'], source: string, title: string, content: string]

/** The contract of user 1 was signed meanwhile; that of user 3 still waits. */
const contract: Seed = ['approval', 'contract_fill', '合同待签署', '《社群合伙人协议》已生成，请尽快签署']
/**
 * The order matters: each entry is 19 hours older than the one before, which also decides which of
 * them start unread.
 */
const ofShopper: Seed[] = [
  ['income', '', '分享收益到账', '您获得分享收益 160.90 元，已计入能量收益'],
  ['approval', 'approval_audit', '待您审批', '周小满提交了场地费用报销，请及时处理'],
  ['feedback', 'feed_back', '反馈有了回复', '您反馈的视频卡顿问题已经修复，感谢您的耐心'],
  ['activity', 'ticket', '福利到账', '您获得一张青禾漫行旅游福利券'],
  ['activity', 'activity_tc', '训练营即将开营', '您报名的茶艺训练营下周一开营'],
  ['system', 'book_month_card', '阅读月卡即将到期', '您的阅读月卡还有 3 天到期'],
  ['system', 'book_year_card', '阅读年卡已开通', '全年好书随心读，去看看今天的推荐吧'],
  ['feedback', 'inform', '投诉处理结果', '您投诉的内容已核实并下架'],
  ['approval', 'approval_apply', '审批已通过', '您的活动物料申请已通过'],
  contract,
]
/** They open the dividend report, and only user 3 holds shares. */
const ofShareholder: Seed[] = [
  ['income', 'order_dividend_award', '订单分红到账', '您获得订单分红 12.80 元，已计入能量收益'],
  ['income', 'goods_dividend_audit', '商品分红审核通过', '云岭雨前云雾绿茶的分红申请已通过'],
  ['income', 'shop_stockholder', '成为店铺股东', '您已成为阿岚茶室的股东'],
  ['income', 'goods_stockholder', '成为商品股东', '您已成为高山土蜂蜜的股东'],
  ['income', 'w_order_dividend_award', '云仓订单分红到账', '您获得云仓订单分红 6.40 元'],
  ['income', 'cp_order_dividend_award', '城市合伙人分红到账', '您获得城市合伙人分红 36.00 元'],
]

function seedNotices(): NoticeRecord[] {
  const rows: NoticeRecord[] = []
  function add(user: number, [category, source, title, content]: Seed, ago: number, more?: Partial<NoticeRecord>) {
    const at = Date.now() - ago
    // Whatever is older than two days counts as read one hour after it came. The welcome of 30
    // days ago is read, the activity of yesterday is not.
    const readAt = ago > 2 * day ? at + hour : undefined
    // Ids run from 1 in the order of adding. The extra fields are spread last, so they can replace
    // any of these values, the id included.
    rows.push({ id: rows.length + 1, user, category, source, source_id: 1, title, content, at, readAt, ...more })
  }
  for (const { id } of people.filter(isCommonPerson)) {
    add(id, ['system', '', '欢迎', '欢迎来到澄岫视界，完善资料可领取新人积分'], 30 * day)
    add(id, ['activity', 'activity', '社群活动', '您关注的洱海生态廊道晨跑正在报名'], day)
  }
  // Ages run 40 minutes, 19:40 hours, 38:40 hours, 57:40 hours and so on, so the first three
  // entries are unread and the rest read.
  for (const [index, seed] of ofShopper.entries()) add(1, seed, 40 * minute + index * 19 * hour)
  // A streak counts from 1 and the awards from 0, hence the minus one. The time is turned into an
  // age because add subtracts it from now again.
  for (const { at, streak } of pastSignIns(1))
    add(1, ['system', '', '签到成功', `您已连续签到 ${streak} 天，获得 ${awards[streak - 1]} 积分`], Date.now() - at)
  // As old as the waiting contract of user 3 below, and recent enough to be unread.
  add(3, contract, hour)
  for (const [index, seed] of ofShareholder.entries()) add(3, seed, (3 + index) * day)
  // Must be younger than two days, or it would start as read and never pop up.
  add(2, ['activity', 'ticket', '福利到账', '恭喜林间小鹿获得青禾漫行旅游福利'], hour, { id: 9001, isPopup: true })
  return rows
}

/** The system notices of all users. Other areas add theirs with `notices.add`. */
export const notices = table<NoticeRecord>('notices', seedNotices)

/** Contracts that wait for their user's signature. Signing removes the row. */
export const waitingContracts = table('waiting contracts', () => [
  { id: 31, user: 3, fillId: 8, sharedAt: Date.now() - hour },
])
