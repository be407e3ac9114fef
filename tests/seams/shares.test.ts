// Every source of a share: sent to a chat, a group and a moment, and opened by the receiver on another phone.
import { screen, within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { people } from '../../sandbox'
import { replays } from '../../sandbox/areas/live/replays/replays'
import { rooms } from '../../sandbox/areas/live/rooms'
import { keepFile } from '../../sandbox/services/cdn'
import { openOtherPhone } from '../support/app'
import { photos } from '../support/pictures'
import { topPage } from './arrival'
import { arrivesAt, inRow, mobileOf, openToShare, press, walk, type App, type Step } from './sharing'

// happy-dom decodes no video.
vi.mock('@/common/media/videoCover', () => ({
  videoCover: async () => ({ file: photos('cover')[0], width: 720, height: 1280 }),
}))

/**
 * One row of the first test's table. The defaults noted below are filled in where that test
 * destructures the row, so a row states only what differs from a plain page with a share icon.
 */
interface Source {
  name: string
  /** Left out: user 1. */
  sender?: number
  page: string
  /** What comes first, once. */
  before?: Step
  /** The way to the share sheet; left out: its icon. */
  steps?: (string | Step)[]
  /** The card's title. */
  title: string
  /** Left out: the sender's page, showing the title. */
  opens?: [page: string, shows: string]
  /** What else must hold there. */
  check?: Step
  /** Left out: both. */
  only?: 'chats' | 'moments'
  /** The share code that the receiver's next order is credited to. */
  credits?: string
}

const receiver = { id: 2, name: '林间小鹿' }
const group = '古城茶友会'
const thought = '推荐给大家'

/**
 * A bare string in a list of steps is tapped, so waiting for a text without tapping it takes this
 * step.
 */
const loaded = (text: string | RegExp) => (app: App) => app.see(text)
const goodsSheet = [loaded('正品保障'), press('分享')]
const honey = '山野土蜂蜜 500g 玻璃瓶装 冬蜜原浆'
/**
 * The card's title differs from the text by which the opened page is recognised, so both are
 * given; the title also names the test. The card opens the same page that it was shared from.
 */
const programme = (page: string, title: string, shows: string): Source => ({
  name: title,
  page,
  title,
  opens: [page, shows],
  only: 'chats',
})
const showsContract = () => screen.findByAltText('合同第1页')

const sources: Source[] = [
  {
    name: 'goods',
    page: 'template/goodsDetails/goodsDetails?id=1',
    steps: goodsSheet,
    title: honey,
    opens: ['template/goodsDetails/goodsDetails', honey],
    credits: 'mall_goods-1-1',
  },
  {
    name: "a merchant's goods",
    sender: 4,
    page: 'business/manageGoods/goods?shopId=2',
    steps: [inRow('烤乳扇 10片', '更多'), '分享'],
    title: '烤乳扇 10片',
    opens: ['template/goodsDetails/goodsDetails', '烤乳扇 10片'],
    // A share code holds the kind, the goods' id and the sender's id: user 1 sharing goods 1 gives
    // `mall_goods-1-1`. The goods' id isn't known here, so any number will do, but the code must
    // end in the id of user 4, who shares.
    check: () => vi.waitFor(() => expect(creditedCode()).toMatch(/^mall_goods-\d+-4$/)),
    only: 'chats',
  },
  {
    name: 'points goods',
    page: 'integral/goodsDetails?id=56',
    steps: goodsSheet,
    title: '带吸管保温杯 500ml',
    only: 'moments',
    credits: 'integral_goods-56-1',
  },
  {
    name: 'red-packet goods',
    page: 'hbhl/goodsDetails?id=28',
    before: press('关闭红包'),
    steps: goodsSheet,
    title: '全自动晴雨伞 抗风加固',
    only: 'moments',
    credits: 'rhl_goods-28-1',
  },
  {
    name: 'a group buy',
    page: 'ypjz/goodsDetails?id=13&pinId=1',
    steps: goodsSheet,
    title: '雨前云雾绿茶 125g 头采嫩芽',
    opens: ['ypjz/goodsDetails?id=13&pinId=1', '我要拼团'],
    only: 'moments',
    credits: 'pin_goods-13-1-{"pinId":1}',
  },
  {
    name: 'a live',
    page: 'Live/play?liveId=2701',
    steps: [loaded('云岭茶娘'), '分享'],
    title: rooms.get(2701)!.intro,
    opens: ['Live/play?liveId=2701', '云岭茶娘'],
  },
  {
    name: "the anchor's own live",
    page: 'Live/index',
    // Belongs here and not in `steps`: those run twice when a source goes to both chats and
    // moments, and the live is to be started once.
    before: app => app.tap('开始直播'),
    steps: ['分享'],
    title: '边画边聊，慢慢过日子',
    opens: ['Live/play', '山有木兮'],
  },
  {
    name: 'a replay',
    page: 'Live/playVideo?id=103',
    steps: [loaded('果园阿亮'), '分享'],
    title: replays().find(({ id }) => id === 103)!.replay.intro,
    opens: ['Live/playVideo?id=103', '果园阿亮'],
  },
  {
    name: 'a live booking',
    page: 'Live/liveBooking',
    steps: [inRow('沃柑最后一批，果园清树', '分享')],
    title: '沃柑最后一批，果园清树',
    opens: ['Live/liveBookingDetail', '沃柑最后一批，果园清树'],
  },
  {
    name: 'a short video',
    page: 'tabBar/video',
    steps: [async () => user.click((await screen.findAllByLabelText(/^分享/))[0]!)],
    title: '霜降后的红富士，掰开就是冰糖心',
    opens: ['video/playSingleVideo', '霜降后的红富士，掰开就是冰糖心'],
  },
  { name: 'an activity', page: 'report/detail?id=12', title: '云岭茶山一日采茶行' },
  { name: 'a camp', page: 'train/detail?id=2', title: '店长成长训练营' },
  {
    name: 'a regional activity',
    page: 'spread/detailMy?id=3',
    steps: ['分享'],
    title: '古城茶叶试饮地推',
    opens: ['spread/detailReport?id=3', '古城茶叶试饮地推'],
  },
  programme('rereda/index', '澄岫社群', '积分管理'),
  programme('rereda/class', '新商业研读班积分', '谢子墨'),
  programme('rereda/partnerList', '合伙人成长营积分', '第六期合伙人成长营'),
  programme('rereda/train', 'vizivor积分', '李念初'),
  {
    name: 'a story',
    page: 'story/detailNvue?id=1',
    steps: [loaded('一家茶室的十年'), press('分享')],
    title: '一家茶室的十年',
  },
  { name: 'a headline', page: 'notice/rich?id=1', steps: ['分享'], title: '平台年度报告发布' },
  { name: 'a picture headline', page: 'notice/detail?id=2', steps: ['分享'], title: '一图看懂会员新权益' },
  {
    name: 'a book',
    page: 'book/read?id=1',
    steps: [loaded('第一章 开门之前'), '菜单', press('分享')],
    title: '小店经营笔记',
  },
  { name: 'a chapter', page: 'book/read?id=1&cid=1002', steps: [press('分享')], title: '第二章 一本账' },
  {
    name: "an issuer's contract",
    sender: 3,
    page: 'tools/contract/contractList',
    steps: [inRow('春茶采摘季劳务协议', '分享')],
    title: '春茶采摘季劳务协议',
    opens: ['tools/contract/contractDetail', '签署'],
    check: showsContract,
    only: 'chats',
  },
  {
    name: "an application's contract",
    page: 'tools/partner/detail?id=3',
    steps: ['分享'],
    title: '业务合伙人协议',
    opens: ['tools/contract/contractDetail', '签署'],
    check: showsContract,
    only: 'chats',
  },
  { name: 'a vote', page: 'chat/groupChat/voteDetail?id=1', title: '下次聚餐吃什么', only: 'chats' },
]

/**
 * Undefined while no code is stored, so a wait on it fails its comparison and tries again.
 */
const creditedCode = () => JSON.parse(localStorage.shareCodeNew ?? '{}').code

/**
 * One sending reaches both chats: the receiver and the group are ticked, hence the 2 on the
 * button. `placesOf` relies on this when it looks for the card in each of them.
 */
const sendToChats = (app: App) =>
  walk(app, ['澄岫好友', '多选', receiver.name, group, '发送(2)', '发送', loaded('已发送')])

/**
 * Ends only when the form has gone, as the sheet may be opened again afterwards. The typed thought
 * is what `placesOf` later finds the moment by.
 */
async function publishMoment(app: App) {
  await app.tap('澄岫朋友圈')
  await app.type('这一刻的想法', thought)
  await walk(app, ['发表', loaded('发表成功')])
  await app.gone('发表')
}

/** `steps` open the share sheet. */
async function share(app: App, steps: (string | Step)[], only?: Source['only']) {
  // Publishing leaves the sheet, so `steps` run afresh for the chats. With `only` left out the way
  // is: sheet, moment, sheet, two chats. With 'chats' this line is skipped.
  if (only !== 'chats') await walk(app, [...steps, publishMoment])
  const refuses: Step = ({ see }) => see('暂不支持分享到聊天')
  // Sources for moments only still offer 澄岫好友, and it is the sending that gets refused. Returning
  // here means that no card is expected in a chat, which matches the places that `placesOf` gives.
  if (only === 'moments') return walk(app, [...steps, '澄岫好友', receiver.name, '发送', refuses])
  await walk(app, [...steps, loaded('澄岫好友')])
  // Has meaning only after the wait above: before the sheet is open, the entry for moments is
  // absent in any case.
  if (only === 'chats') await app.gone('澄岫朋友圈')
  await sendToChats(app)
}

/** Where the receiver finds a share: the way from the chat tab, the newest message or moment, and who plays a video. */
function placesOf(sender: number, only?: Source['only']) {
  // Undefined in an empty log; the query on it then throws, and the `waitFor` around the call
  // tries again.
  const lastMessage = () => [...topPage().querySelectorAll<HTMLElement>('[role=log] [id^=m]')].at(-1)!
  const inChat = { find: lastMessage, player: 'chat/video/video' }
  const chats = [
    { page: 'chat/chat/chat', steps: [people.get(sender)!.nickname], ...inChat },
    { page: 'chat/groupChat/chat', steps: [group], ...inChat },
  ]
  const moments = [
    {
      page: 'tabBar/chatNew',
      steps: ['朋友圈'],
      find: () => within(topPage()).getByText(thought).closest('article')!,
      player: 'feedback/playVideo',
    },
  ]
  return only ? { chats, moments }[only] : [...chats, ...moments]
}

/**
 * Closes the sender's app but keeps the sandbox, which holds what was sent. User 2 logs in with
 * 13800000002.
 */
const openReceiver = () => openOtherPhone('#/pages/tabBar/chatNew', { as: mobileOf(receiver.id) })

/**
 * Goes back one page unless the app is there already. A moment is opened from the chat tab itself,
 * so of the two calls after it the first returns to `tabBar/chatNew` and the second does nothing.
 * A chat needs both: one to leave the card's page and one to leave the chat.
 */
async function backTo(app: App, page: string) {
  if (location.hash === `#/pages/${page}`) return
  app.back()
  await arrivesAt(page, '')
}

test.each(sources)('$name opens on the phone of whoever gets the card', async source => {
  // `opens` falls back to the `page` and `title` bound before it, so their order matters. 'a camp'
  // thus expects `train/detail?id=2` with the text 店长成长训练营.
  const { sender = 1, page, steps = [press('分享')], title, opens = [page, title], only, check, credits } = source
  const app = await openToShare(page, sender)
  await source.before?.(app)
  await share(app, steps, only)

  const other = await openReceiver()
  for (const place of placesOf(sender, only)) {
    // Drops the code that the card in the previous place has left, so that every place has to set
    // its own.
    localStorage.removeItem('shareCodeNew')
    await walk(other, place.steps)
    await arrivesAt(place.page, '')
    // The place is looked up anew on every try, as the card may be drawn late. The title may occur
    // more than once in it; the first will do.
    await user.click(await vi.waitFor(() => within(place.find()).getAllByText(title)[0]!))
    await arrivesAt(...opens)
    await check?.(other)
    if (credits) await vi.waitFor(() => expect(creditedCode()).toBe(credits))
    await backTo(other, place.page)
    await backTo(other, 'tabBar/chatNew')
  }
})

/**
 * The tests compare content, not addresses: the receiver's picture may have another address than
 * the sender's.
 */
const bytesOf = async (address: string) => Buffer.from(await (await fetch(address)).arrayBuffer())
const shownPicture = (alt: string) => async () => (await screen.findByAltText<HTMLImageElement>(alt)).src

test.each<
  Pick<Source, 'name' | 'page' | 'only'> & { steps: (string | Step)[]; original: (app: App) => Promise<string> }
>([
  {
    name: 'a poster',
    page: 'template/goodsDetails/goodsDetails?id=1',
    steps: [...goodsSheet, '生成海报', shownPicture('海报')],
    original: shownPicture('海报'),
  },
  {
    name: "a live booking's code",
    page: 'Live/liveBooking',
    steps: [inRow('沃柑最后一批，果园清树', '分享'), '生成二维码', loaded('保存到相册')],
    original: shownPicture('二维码'),
  },
  {
    name: "a seat's code",
    page: 'report/reportList?id=12',
    steps: ['批量签到', '转发'],
    original: shownPicture('签到二维码'),
    only: 'chats',
  },
  {
    name: "a moment's picture",
    page: 'find/momentsDetail/momentsDetail?id=26',
    steps: [async app => (app.answers.preview = { entry: 0, at: 1 }), press('查看第2张图片')],
    original: async app => (await previewed(app)).images[1]!,
  },
])('$name arrives as the same picture', async ({ page, steps, original, only }) => {
  const app = await openToShare(page, 1)
  await share(app, steps, only)
  // Read before the other phone opens, since that closes the sender's app and empties the
  // document.
  const sent = await bytesOf(await original(app))

  const other = await openReceiver()
  for (const place of placesOf(1, only)) {
    await walk(other, place.steps)
    await arrivesAt(place.page, '')
    await user.click(await vi.waitFor(() => within(place.find()).getByLabelText(/图片/)))
    const { images, at } = await previewed(other)
    expect((await bytesOf(images[at]!)).equals(sent), place.page).toBe(true)
    await backTo(other, 'tabBar/chatNew')
  }
})

/** What the phone's picture viewer was asked to show last. It is forgotten then. */
async function previewed({ asked }: App): Promise<{ images: string[]; at: number }> {
  const { fields } = await vi.waitFor(() => asked.findLast(({ kind }) => kind === 'preview') ?? expect.unreachable())
  // Emptied in place because the fake phone goes on pushing to this very array. Without it the
  // next place could be served the previous picture before its own request arrives.
  asked.length = 0
  return fields
}

test('a video is forwarded from its player, and plays for the receiver', async () => {
  const clip = { name: 'clip.mp4', type: 'video/mp4', bytes: new TextEncoder().encode('frames') }
  const query = new URLSearchParams({ url: `${location.origin}/files/uploads/clip.mp4`, isShare: 'true' })
  // The clip is put into the fresh sandbox before the app starts, so that the player finds it at
  // the address in its query.
  const app = await openToShare(`feedback/playVideo?${query}`, 1, () => keepFile(clip, 'uploads/clip.mp4'))
  await share(app, [press('more'), '转发'])

  const other = await openReceiver()
  for (const place of placesOf(1)) {
    await walk(other, place.steps)
    await arrivesAt(place.page, '')
    await user.click(await vi.waitFor(() => within(place.find()).getByLabelText(/视频/)))
    await arrivesAt(place.player, '')
    expect(String(await bytesOf(topPage().querySelector('video')!.src))).toBe('frames')
    await backTo(other, place.page)
    await backTo(other, 'tabBar/chatNew')
  }
})
