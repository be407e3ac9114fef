import { table } from '../../core/tables'
import { day } from '../../core/time'
import { film } from '../../services/cdn/films'
import { notices } from '../chat/notices/table'

const numbered = (names: string[]) => names.map((name, at) => ({ id: at + 1, name }))

export const kinds = {
  feedback: {
    categories: numbered([
      '商城购物',
      '订单与售后',
      '钱包与支付',
      '聊天与朋友圈',
      '直播与短视频',
      '账号与安全',
      '其他建议',
    ]),
    maxLength: 100,
    notice: { source: 'feed_back', title: '反馈有了回复' },
  },
  complaint: {
    categories: numbered(['欺诈骗钱', '色情低俗', '违法违规', '骚扰辱骂', '售卖假货', '侵犯权益', '其他']),
    maxLength: 140,
    notice: { source: 'inform', title: '投诉处理结果' },
  },
}
export type Kind = keyof typeof kinds

export interface Report {
  id: number
  kind: Kind
  user: number
  category: number
  content: string
  /** CDN paths or full addresses, as they were sent. */
  images: string[]
  videos: string[]
  mobile: string
  answer?: { text: string; at: number; isRead: boolean }
}

type Seed = [kind: Kind, category: number, content: string, answer: string, attached?: Partial<Report>]

/** Those of user 1, the latest answer first. The first of each kind is unread, and has its notice. */
const seeds: Seed[] = [
  [
    'feedback',
    5,
    '看视频时每隔几秒就卡一下，换了 Wi-Fi 也一样，录屏和截图都附上了，麻烦看看是什么原因。',
    '您反馈的视频卡顿问题已经修复，感谢您的耐心',
    { images: ['pic/mobile-phone.png', 'pic/antenna-bars.png'], videos: [film('teapot').path] },
  ],
  ['feedback', 2, '退款三天了还没有到账', '退款已于今天上午原路退回，请留意支付账户的入账通知。'],
  ['feedback', 1, '希望搜索结果能按销量排序', '搜索结果页顶部已经可以按销量排序，欢迎体验。'],
  ['feedback', 3, '提现页面看不到手续费', '手续费会在输入金额后显示。', { images: ['pic/money-bag.png'] }],
  ['feedback', 4, '群消息太多，想只对一个群免打扰', '在群设置中打开消息免打扰即可。'],
  ['feedback', 6, '换了手机号，怎么改绑？', '请在设置的账号安全中更换手机号。'],
  ['feedback', 7, '字太小，家里老人看不清', '设置中可以调整字体大小，最大可放大到 130%。'],
  ['feedback', 2, '物流信息两天没有更新', '已联系快递公司，包裹因天气滞留，预计明天派送。'],
  ['feedback', 1, '优惠券结算时选不了', '这张券仅限指定店铺使用，券面上已补充说明。'],
  ['feedback', 5, '直播回放没有声音', '该场回放已重新转码，现在可以正常播放。'],
  ['feedback', 4, '朋友圈发图片总是失败', '图片上传已经优化，请更新到最新版本。'],
  ['feedback', 7, '希望增加深色模式', '感谢建议，我们已转交产品团队评估。'],
  [
    'complaint',
    5,
    '有人在群里卖假冒的高山土蜂蜜，包装和正品不一样，还要求私下转账。',
    '您投诉的内容已核实并下架',
    { images: ['pic/honey-pot.png', 'pic/receipt.png'] },
  ],
  ['complaint', 4, '陌生人反复发广告消息', '已对该账号禁言 7 天，您也可以将对方加入黑名单。'],
]

export const reports = table<Report>('reports', () =>
  seeds.map(([kind, category, content, text, attached], at) => ({
    id: at + 1,
    kind,
    user: 1,
    category,
    content,
    images: [],
    videos: [],
    mobile: '',
    answer: { text, at: Date.now() - (at + 1) * day, isRead: seeds.findIndex(([other]) => other === kind) !== at },
    ...attached,
  })),
)

/** Answers a report, and tells its author by a notice that leads to the answer. */
export function answerReport(report: Report, text: string) {
  const at = Date.now()
  report.answer = { text, at, isRead: false }
  const { notice } = kinds[report.kind]
  notices.add({ ...notice, user: report.user, category: 'feedback', source_id: report.id, content: text, at })
}
