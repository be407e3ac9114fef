// Every kind of QR code: drawn by its page, read from the picture's pixels, and scanned by somebody else.
import { expect, test, vi } from 'vitest'
import { attendances } from '../../sandbox/areas/form/forms'
import { goods } from '../../sandbox/areas/mall/goods'
import { startIn } from '../../sandbox/areas/merchant/shops'
import { headlines } from '../../sandbox/areas/reading/headlines'
import { outingSignUps } from '../../sandbox/areas/spread/outings'
import { openApp, openOtherPhone } from '../support/app'
import { decodePicture } from '../support/canvas'
import { longPress } from '../support/longPress'
import { topPage } from './arrival'
import { arrivesAt, inRow, mobileOf, openToShare, press, readCode, walk, type App, type Step } from './sharing'

/**
 * The second phone's half of a case. `scan` works through it in a fixed order: press the button,
 * arrive at the page, do the steps, check the share code.
 */
interface Scan {
  /** Who scans; left out: user 2. */
  by?: number
  /** The scanner's page and button; left out: those of the home tab. */
  scanner?: { page: string; button: string; stored: Record<string, unknown> }
  /**
   * Left out where the case expects no particular page, for example when a share code merely has
   * to be stored.
   */
  opens?: [page: string, shows: string]
  /** What the user does there. */
  next?: (string | Step)[]
  /** The share code that the next order is credited to. */
  credits?: string
}

/**
 * Adds the first phone's half: who shows the code, where it is, and how its text is obtained.
 */
interface DrawnCode extends Scan {
  name: string
  /** Who shows the code; left out: user 1. */
  owner?: number
  page: string
  /**
   * Carried out before the code is read, for codes that appear only after some taps.
   */
  steps?: (string | Step)[]
  /** The description of the code's picture, or another way to the code's text. */
  code: string | ((app: App) => Promise<string>)
  /**
   * Changes the sandbox's rows so that the page offers the code in question.
   */
  prepare?: () => unknown
}

async function scan(app: App, text: string, { scanner, opens, next = [], credits }: Scan) {
  // The scanner's answer must be in place before the button is pressed, because the press is what
  // asks for it.
  app.answers.scan = text
  await app.press(scanner?.button ?? '扫一扫')
  if (opens) await arrivesAt(...opens)
  await walk(app, next)
  // The code may be stored a little later than the page opens. While it is missing, parsing
  // throws, and the wait tries again.
  if (credits) await vi.waitFor(() => expect(JSON.parse(localStorage.shareCodeNew).code).toBe(credits))
}

/**
 * Codes for the web site take two forms: `?code=` carries a share code, and `?qrcode=` carries
 * another code's text.
 */
const site = `${location.origin}/web/outside`
const see = (text: string | RegExp) => (app: App) => app.see(text)
/**
 * Takes the latest request of that kind to the host. Until there is one, reading `fields` throws,
 * which keeps the wait going.
 */
const lastAsk = (app: App, kind: string) =>
  vi.waitFor(() => app.asked.findLast(ask => ask.kind === kind)!.fields as Record<string, string>)

/** The web site shows a WeChat card's share code as a QR code. */
const wechatCard = async (app: App) => `${site}?code=${(await lastAsk(app, 'wechatShare')).path!.split('codeNew=')[1]}`

const shareCode = [press('分享'), '生成二维码']
const poster = [press('分享'), '生成海报']
/**
 * Waits for the question before confirming it, and then for the success message, so a redemption
 * that fails cannot pass.
 */
const redeem = [see('是否确认核销'), '确定', see('核销成功')]
const honey = '山野土蜂蜜 500g 玻璃瓶装 冬蜜原浆'

/**
 * In the share codes below, the middle part is the id in the page's address and the 1 after it is
 * the user who shows the code: goods 56 shown by user 1 give `integral_goods-56-1`. Posters that
 * belong to no such record leave the middle empty, as in `user_home--1`. The group buy appends its
 * group as JSON.
 */
const drawn: DrawnCode[] = [
  {
    name: 'a user',
    page: 'chat/mail/userCode',
    code: '我的二维码',
    opens: ['chat/mail/userinfo?imAccount=users_1', '山有木兮'],
  },
  {
    name: 'a group',
    page: 'chat/groupChat/code?id=20011',
    code: '群二维码',
    by: 1402,
    opens: ['chat/groupChat/joinGroup?id=20011&sid=1', '洱海晨跑俱乐部'],
  },
  {
    name: 'goods',
    page: 'template/goodsDetails/goodsDetails?id=1',
    steps: [see('正品保障'), ...poster],
    code: '海报',
    opens: ['template/goodsDetails/goodsDetails?id=1', honey],
    credits: 'mall_goods-1-1',
  },
  {
    name: 'points goods',
    page: 'integral/goodsDetails?id=56',
    steps: [see('正品保障'), ...poster],
    code: '海报',
    opens: ['integral/goodsDetails?id=56', '带吸管保温杯'],
    credits: 'integral_goods-56-1',
  },
  {
    name: 'red-packet goods',
    page: 'hbhl/goodsDetails?id=28',
    steps: [see('正品保障'), press('关闭红包'), press('分享'), '微信好友'],
    code: wechatCard,
    opens: ['hbhl/goodsDetails?id=28', '全自动晴雨伞'],
    credits: 'rhl_goods-28-1',
  },
  {
    name: 'a group buy',
    page: 'ypjz/goodsDetails?id=13&pinId=1',
    steps: [see('正品保障'), press('分享'), '微信好友'],
    code: wechatCard,
    opens: ['ypjz/goodsDetails?id=13&pinId=1', '5人团'],
    credits: 'pin_goods-13-1-{"pinId":1}',
  },
  {
    name: 'a shop',
    page: 'template/shop/shop?id=1',
    steps: [see('小满农场'), '分享店铺', '生成海报'],
    code: '海报',
    opens: ['template/shop/shop?id=1', '小满农场'],
    credits: 'shop_home-1-1',
  },
  { name: "the user's poster", page: 'tabBar/user', steps: [press('分享')], code: '海报', credits: 'user_home--1' },
  {
    name: 'the invitation poster',
    page: 'InvitationCode/InvitationCode',
    steps: [() => readCode('我的二维码'), () => longPress(topPage().querySelector('figure')!), '分享', '保存到手机'],
    // The picture is decoded from the file handed to the album, so the saved copy is tested as
    // well as the one on the page.
    code: async app => decodePicture((await lastAsk(app, 'saveToAlbum')).path!),
    credits: 'default--1',
  },
  {
    name: 'the download page',
    page: 'template/download/download',
    code: '澄岫视界的二维码',
    // It is meant for a phone without the app.
    next: [see('无法识别该二维码内容')],
  },
  {
    name: 'a service order',
    page: 'order/orderDetail?order_id=2012&table=service_order',
    steps: ['验证二维码'],
    code: '订单二维码',
    by: 4,
    scanner: { page: 'business/shop/index', button: '扫码核销', stored: startIn(7, 2) },
    opens: ['business/order/orderDetail?order_id=2012&source=scan', '手作茶点与工夫茶体验'],
    next: ['确认核销', '核销', see('核销时间：')],
  },
  {
    name: 'a live',
    page: 'Live/play?liveId=2701',
    steps: [see('云岭茶娘'), '分享', '生成二维码'],
    code: '二维码',
    opens: ['Live/play?liveId=2701', '云岭茶娘'],
  },
  {
    name: "the anchor's own live",
    page: 'Live/index',
    steps: ['开始直播', '分享', '生成二维码'],
    code: '二维码',
    opens: ['Live/play', '山有木兮'],
  },
  {
    name: 'a live booking',
    page: 'Live/liveBooking',
    steps: [inRow('沃柑最后一批，果园清树', '分享'), '生成二维码'],
    code: '二维码',
    opens: ['Live/liveBookingDetail', '沃柑最后一批，果园清树'],
  },
  {
    name: 'an activity',
    page: 'report/detail?id=12',
    steps: shareCode,
    code: '二维码',
    opens: ['report/detail?id=12', '云岭茶山一日采茶行'],
  },
  {
    name: 'a camp',
    page: 'train/detail?id=2',
    steps: shareCode,
    code: '二维码',
    opens: ['train/detail?id=2', '店长成长训练营'],
  },
  {
    name: 'a seat',
    page: 'report/reportList?id=12',
    steps: [inRow('何远山', '签到二维码')],
    code: '签到二维码',
    by: 3,
    opens: ['report/signInfo', '何远山'],
    next: [app => app.gone('沈木兮'), '确认签到', see('签到成功')],
  },
  {
    name: 'all seats',
    page: 'report/reportList?id=12',
    steps: ['批量签到'],
    code: '签到二维码',
    by: 3,
    opens: ['report/signInfo', '何远山'],
    next: [see('沈木兮'), '确认签到', see('签到成功')],
  },
  {
    name: 'a ticket',
    page: 'report/ticket?id=12&type=activity',
    steps: [press('可用的福利券'), '使用'],
    code: '福利券二维码',
    by: 3,
    opens: ['default-page/blank?id=1&source=ticket', ''],
    next: redeem,
  },
  {
    name: 'a training voucher',
    page: 'tools/partner/qrcode?id=9',
    code: '门店经营实战营二维码',
    by: 3,
    opens: ['default-page/blank?id=camp&source=three_training', ''],
    next: redeem,
  },
  {
    name: "a regional activity's check-in",
    page: 'spread/detailMy?id=2',
    steps: ['签到/签退'],
    code: '签到码',
    // The confirmation must bring this field to 2, so the row has to start from another value;
    // otherwise the wait at the end would succeed without any check-in.
    prepare: () => (presenceOfUser2().checkIn = 3),
    opens: ['spread/signInfo', '带邻居赶喜洲早市'],
    next: ['确认签到', () => vi.waitFor(() => expect(presenceOfUser2().checkIn).toBe(2))],
  },
  {
    name: "a regional activity's check-out",
    page: 'spread/detailMy?id=2',
    steps: ['签到/签退'],
    code: '签退码',
    // Sets the sign-up to the state in which the page offers the check-out code. This time the
    // result is read from `checkOut`.
    prepare: () => (presenceOfUser2().checkIn = 1),
    opens: ['spread/signInfo', '带邻居赶喜洲早市'],
    next: ['确认签退', () => vi.waitFor(() => expect(presenceOfUser2().checkOut).toBe(2))],
  },
  {
    name: 'a form',
    page: 'form/activity',
    steps: ['我创建的', inRow('周末茶会', '分享'), '生成海报'],
    code: '海报',
    by: 1402,
    opens: ['form/form?id=41', '今年的春茶到了'],
  },
  {
    name: "a form's check-in",
    page: 'form/sign?id=41',
    code: '签到码',
    by: 1402,
    opens: ['form/signSuccess?id=41&type=survey_sin', '签到成功'],
  },
  {
    name: "a form's check-out",
    page: 'form/sign?id=41',
    code: '签退码',
    by: 1402,
    // The scanner needs an earlier check-in at this form, or there would be no attendance to end.
    prepare: () => attendances.add({ form: 41, user: 1402, inAt: Date.now() }),
    opens: ['form/signSuccess?id=41&type=survey_sout', '签退成功'],
  },
]

/**
 * Looks the row up anew at each call, so the waits above read its current state. Outing 2 is the
 * one in the pages' addresses, and user 2 is the default scanner.
 */
function presenceOfUser2() {
  return outingSignUps.find(row => row.outing === 2 && row.user === 2)!
}

test.each(drawn)('the code of $name leads there on another phone', async row => {
  const app = await openToShare(row.page, row.owner ?? 1, row.prepare)
  await walk(app, row.steps ?? [])
  // From here on the text is the sole link between the two phones, just as with a real picture. It
  // is read before the second phone opens.
  const text = await (typeof row.code === 'string' ? readCode(row.code) : row.code(app))

  // Scanners other than the home tab's may need stored values, such as the shop an assistant is
  // working in.
  const other = await openOtherPhone(`#/pages/${row.scanner?.page ?? 'tabBar/index'}`, {
    as: mobileOf(row.by ?? 2),
    stored: row.scanner?.stored,
  })
  await scan(other, text, row)
})

/**
 * The inner text has its own `?` and `&` and must be encoded, or its later parameters would be
 * taken for those of the site. `shop?id=1` becomes `shop%3Fid%3D1`.
 */
const link = (code: string) => `${site}?qrcode=${encodeURIComponent(code)}`

function headline(type: string, page: string): [string, Scan] {
  // Taking id and title from the sandbox's own row keeps address and expected text in step with
  // its data.
  const { id, title } = headlines.find(row => row.type === type)!
  return [link(`system_notice?type=${type}&id=${id}&prv=0`), { opens: [`notice/${page}?id=${id}&prv=0`, title] }]
}
/**
 * The code in the address is also the one that must be credited afterwards.
 */
const shared = (code: string, page: string, shows: string): [string, Scan] => [
  `${site}?code=${code}`,
  { opens: [page, shows], credits: code },
]

// The web site and the mini program draw these.
test.each<[string, Scan]>([
  [link('story?id=3'), { opens: ['story/detail?id=3', '凌晨四点的豆腐坊'] }],
  [link('shop?id=1'), { opens: ['template/shop/shop?id=1', '小满农场'] }],
  [link('act_r?id=1'), { opens: ['spread/detailReport?id=1', '古城周末市集招募摊主'] }],
  [
    link(`goods_scan_pay?gid=1&sid=${goods.get(1)!.skus[0]!.id}`),
    { opens: ['order/confirmation_of_order', '山野土蜂蜜'] },
  ],
  headline('html', 'rich'),
  headline('image', 'detail'),
  headline('inside_url', 'web'),
  headline('outside_url', 'web'),
  shared('vip_card--1', 'free/vipCard', '9.9福利卡'),
  shared('daili_goods-64-1', 'cbean/goodsDetails?id=64', '山野土蜂蜜 12瓶'),
  shared('integral_home--1', 'integral/goodsList', '加厚帆布购物袋'),
  shared('pin_home--1', 'ypjz/ypjz', '安岳黄柠檬'),
])('%s opens its page', async (text, expected) => {
  // User 3 scans, so the shared codes, which end in 1, belong to somebody else.
  await scan(await openApp('', { as: mobileOf(3) }), text, expected)
})

test('a code that could not be drawn says so, and is drawn at the next try', async () => {
  // A canvas reports failure by passing null to its callback. The replacement holds for one call,
  // so the retry gets the usual drawing again.
  const app = await openToShare('chat/groupChat/code?id=20011', 1, () =>
    vi.mocked(HTMLCanvasElement.prototype.toBlob).mockImplementationOnce(done => done(null)),
  )
  await app.tap('图片生成失败，点击重试')
  // Reading the group's id out of the picture proves that the retry drew the real code and did not
  // merely remove the message.
  expect(JSON.parse(await readCode('群二维码'))).toMatchObject({ gid: '20011' })
})
