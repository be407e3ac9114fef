/*
 * Opens the "me" tab and the home tab as different users, taps one entry at a time and requires
 * the page behind it to show its own content. The tables of rows serve twice: they drive these
 * taps, and their names are the list that the tabs' buttons are compared with, so a new button
 * without a row fails. Both uses find buttons by the same words, taken from the button and what it
 * contains. A tab must first be opened with `openTab`, since what is visible depends on the user's
 * data. Banners are picked by position instead.
 */
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { openApp, settle, shopper } from '../support/app'
import { arriveAt, topPage, wordsOf, type Target } from './arrival'

// happy-dom has no canvas.
vi.mock('@/common/share/canvas', async original => ({
  ...(await original<object>()),
  // Fixed addresses are enough, because the rows look for texts and labels and never at pixels.
  // The rest of the module stays real.
  draw: async () => 'blob:picture',
  drawCode: async () => 'blob:code',
}))

/**
 * No account at all; `openTab` and `openApp` take a missing number as not logged in.
 */
const guest = undefined
const partner = '13800000003'
const ownerOfShops = '13800000005'
const newcomer = '13800000006'
const shopAssistant = '13800000007'
const restricted = '13800000008'

/**
 * Everything after the user goes to `arriveAt` unchanged, so a row may list several texts that
 * must all be on the page.
 */
type Row = [entry: string, as: string | undefined, ...Target]

const meTab = '#/pages/tabBar/user'
const teaStory = `${location.origin}/files/stories/tea.html`
/**
 * The page takes the address in base64 and loads it in a frame. `wordsOf` counts a frame's `src`
 * as its text, so the decoded address can be expected like any other words.
 */
const teaStoryPage: Target = [`web/web_title?url=${btoa(teaStory)}`, teaStory]

/**
 * Goods cards are buttons too, but they vary with the goods and are not entries. The list is empty
 * while no page is there yet, which lets callers poll it.
 */
const buttons = () => [...(topPage()?.querySelectorAll<HTMLElement>('button:not(.goods-card)') ?? [])]
const namesOf = (button: Element) => [button, ...button.querySelectorAll('*')].flatMap(wordsOf)
/**
 * Compares whole words or captions, not parts: `设置` does not find a button that says just `个人设置`.
 * If several buttons match, the first in the document wins.
 */
const buttonNamed = (name: string) => buttons().find(button => namesOf(button).includes(name))

/** Opens a tab and waits until it knows what the user may see. */
async function openTab(address: string, as: string | undefined) {
  const app = await openApp(address, { as })
  // A logged-in user's rights come with `User/index`, whereas a guest's tab has just the home data
  // to wait for. This sees the request go out; the next line lets its reply take effect.
  await vi.waitFor(() => expect(app.sentTo(as ? 'User/index' : 'Index/index')).not.toEqual([]))
  await settle()
  return app
}

/** An entry may be named by its text or, like an icon, by its label. */
async function tapEntry(name: string) {
  await vi.waitFor(() => expect(buttonNamed(name), name).toBeDefined())
  // Looked up again after the wait, so the click goes to the button that is there now.
  await user.click(buttonNamed(name)!)
}

/** The tab's buttons that have none of these names. */
const buttonsOtherThan = (names: string[]) =>
  buttons()
    .filter(button => !button.closest('.van-popup, nav'))
    .map(namesOf)
    .filter(own => !own.some(name => names.includes(name)))

describe('the "me" tab', () => {
  // An entry may occur several times when its target depends on the user: `我的店铺` leads to the
  // single shop, to the list of shops or to the form for opening one. The order matters as well,
  // because the test of hidden entries compares lists in this order.
  const rows: Row[] = [
    ['设置', shopper, 'template/set/set', '退出登录'],
    ['周小满', partner, 'template/set/info', '周小满', '大理市'],
    ['收藏', shopper, 'tabBar/collect', '智利车厘子'],
    ['关注', shopper, 'tabBar/follow', '青禾家居'],
    ['足迹', shopper, 'tabBar/footprint', '已付款'],
    ['查看明细', shopper, 'template/wallet/wallet', '12860.40'],
    ['充值', shopper, 'template/wallet/invest', '确定充值'],
    ['提现', shopper, 'template/wallet/cashApply?num=520.00&source=balance', '当前能量余额为520'],
    ['能量余额', shopper, 'template/wallet/balance', '520.00'],
    ['能量收益', shopper, 'template/wallet/income', '1038.60'],
    ['查看全部订单', shopper, 'order/order_list', '加厚帆布购物袋'],
    ['全部订单', shopper, 'order/order_list', '加厚帆布购物袋'],
    ['待付款', shopper, 'order/order_list?status=1', '取消订单'],
    ['待发货', shopper, 'order/order_list?status=2', '催发货'],
    ['待收货', shopper, 'order/order_list?status=3', '确认收货'],
    ['退款售后', shopper, 'template/afterService/refundList', '24色固体水彩套装'],
    ['我的账本', partner, 'template/statistics/statistics', '公司收益'],
    ['我的社群', shopper, 'cbean/cbeanNew/index', '山有木兮', '李建国'],
    ['我的云仓', partner, 'house/index?hid=12', '128 累计入库'],
    ['业务合伙人申请', shopper, 'tools/partner/list', '业务合伙人:山有木兮'],
    ['我的店铺', shopper, 'business/shop/index', '山木手作'],
    ['我的店铺', shopAssistant, 'business/shop/index', '阿岚茶室'],
    ['我的店铺', ownerOfShops, 'business/shop/shops', '陈掌柜杂货铺'],
    ['我的店铺', newcomer, 'business/creatShop/index', '立即开店'],
    ['个人设置', shopper, 'template/set/set', '退出登录'],
    ['澄岫社群', partner, 'rereda/index', '周小满', '社群之星'],
    ['阅读', shopper, 'book/index', '小店经营笔记'],
    ['社群活动', shopper, 'spread/enter', '洱海生态廊道晨跑'],
    ['地址管理', shopper, 'template/address/address', '苍山路88号'],
    ['研学中心', shopper, 'template/school/school', '云岭茶业'],
    ['福利券', shopper, 'template/fuli/coupon', '满199减30'],
    ['联盟商家', shopper, 'around/station', '老杨火锅'],
    ['合伙人专区', shopper, 'cbean/goodsList', '山野土蜂蜜 12瓶 整箱'],
    ['查询工具', shopper, 'around/category', '老杨火锅'],
    ['合同', partner, 'tools/contract/contractList', '合伙人合作协议'],
    ['意见反馈', shopper, 'feedback/enter', '订单与售后'],
    ['联系我们', shopper, 'template/contact/contact', '400-000-0001'],
    ['下载APP', shopper, 'template/download/download', '澄岫视界的二维码'],
    ['库存管理', shopper, 'template/statistics/goods/stock', '全部商品 644'],
  ]

  test.each(rows)('%s as %s opens %s', async (entry, as, ...target) => {
    await openTab(meTab, as)
    await tapEntry(entry)
    await arriveAt(...target)
  })

  test('has no other entry', async () => {
    const { see } = await openTab(meTab, partner)
    // Wait for an entry that other users lack; once it is there, the partner's rights have been
    // applied and the buttons can be counted.
    await see('合同')
    // One inner list per remaining button, holding that button's names. Sharing opens no page, so
    // it has no row.
    expect(buttonsOtherThan(rows.map(([entry]) => entry))).toEqual([['分享']])
  })

  test.each([
    [shopper, ['合同']],
    [newcomer, ['我的云仓', '合同']],
    [restricted, ['我的社群', '我的云仓', '业务合伙人申请', '澄岫社群', '阅读', '研学中心', '合同']],
  ])('hides from %s: %s', async (as, hidden) => {
    await openTab(meTab, as)
    // This name is the partner's own nickname on the profile button, so it is absent for anybody
    // else and says nothing about rights.
    const entries = rows.map(([entry]) => entry).filter(entry => entry !== '周小满')
    // Filtering keeps the order of the rows, so the expected names must follow it. A hidden entry
    // that has several rows would be listed once per row.
    await vi.waitFor(() => expect(entries.filter(entry => !buttonNamed(entry))).toEqual(hidden))
  })

  test('keeps somebody who has not joined the community out of it', async () => {
    const { see } = await openTab(meTab, shopper)
    // The balance shows that the user's data has arrived, so the refusal below comes from the
    // membership and not from a tab that is still loading.
    await see('520.00')
    await tapEntry('澄岫社群')
    await see('您还未加入澄岫社群，请联系客服')
    // The entry stays visible to this user, but tapping it must leave the address as it was.
    expect(location.hash).toBe(meTab)
  })

  test('asks a guest to log in, and one who declines is back on the home tab', async () => {
    const { tap, back } = await openTab('', guest)
    await tap('我的')
    await arriveAt('login/login', '一键注册/登录')
    // Going back must skip the "me" tab, which would ask for the login again at once.
    back()
    await arriveAt('tabBar/index', '看直播')
  })
})

describe('the home tab', () => {
  // A guest's row also proves that the page needs no login. `春茶故事` passes its address in plain
  // text rather than base64, and its frame gets a `?sheight=` added, hence the longer expected
  // text.
  const rows: Row[] = [
    ['搜索打开钱包有惊喜呦', guest, 'seach/history', '蜂蜜'],
    ['购物车', shopper, 'cart/cart', '手冲咖啡豆'],
    ['澄岫头条', guest, 'notice/list', '平台年度报告发布'],
    ['生态互联', guest, 'shopping/index', '滴滴出行'],
    ['社群故事', guest, 'story/list', '一家茶室的十年'],
    ['签 到', shopper, 'report/reportList?id=12', '沈木兮 待签到'],
    ['红包壕礼', guest, 'hbhl/goodsList', '全自动晴雨伞'],
    ['一拼就赚', guest, 'ypjz/ypjz', '马上拼'],
    ['澄岫社群', partner, 'rereda/index', '社群之星'],
    ['社群活动', shopper, 'spread/enter', '洱海生态廊道晨跑'],
    ['阅读', shopper, 'book/index', '小店经营笔记'],
    ['研学中心', shopper, 'template/school/school', '云岭茶业'],
    ['我的社群', shopper, 'cbean/cbeanNew/index', '李建国'],
    ['看直播', guest, 'Live/showList', '春茶头采，现泡现讲'],
    ['开直播', shopper, 'Live/index', '山有木兮', '开始直播'],
    ['录屏直播', shopper, 'Live/screenPush', '山有木兮'],
    ['直播数据', shopper, 'Live/statistics/statistics', '54.66'],
    ['找人', guest, 'seach/searchUser', '搜索用户昵称或ID'],
    ['申请解封', shopper, 'Live/unblocking', '提交申请'],
    ['旅游福利', shopper, 'report/ticket?id=&type=activity', '可用的福利券'],
    ['荣誉榜单', guest, 'template/statistics/honour/cate', '榜单2'],
    ['有奖问卷', guest, 'form/form?id=12', '总体满意度'],
    ['体验中心', guest, 'around/class?name=体验中心&source=epc&id=&lat=25.6934&lan=100.1622', '阿岚茶室（古城店）'],
    ['分享佣金', shopper, 'share-income-statistics/share-income-statistics', '286.50'],
    ['手写签约', shopper, 'tools/contract/signList?id=33&key=k7Qm2xVd', '乙方签名'],
    ['社群入口', shopper, 'rereda/enter', '山有木兮', '社群密码'],
    ['区域上报', shopper, 'tools/report/index', '余杭优选生活馆'],
    ['兴趣班', guest, 'college/login', '我是新学员，立即注册'],
    ['重要公告', guest, 'notice/imNotice', '谨防冒充客服的诈骗电话'],
    ['海报下载', guest, 'template/school/content?id=105&detail_id=2', '伙伴招募海报'],
    ['会员中心', shopper, 'template/member_center/member_center', '超级会员', '复古钢笔'],
    ['会员礼品', shopper, 'template/member_center/vipGift', '古树普洱熟茶饼'],
    ['幸运转盘', shopper, 'template/member_center/activity', '降噪耳机'],
    ['每日签到', shopper, 'template/set/checkin', '50 积分'],
    ['我的积分', shopper, 'template/wallet/integral', '3000', '转一次幸运转盘'],
    ['积分商城', guest, 'integral/goodsList', '加厚帆布购物袋'],
    ['福包商品', guest, 'template/wallet/FuBaoGoods', '山野好味'],
    ['福利卡转赠', shopper, 'free/sendUser', '搜索'],
    ['福利卡明细', shopper, 'free/record', '收到周小满的转赠'],
    ['我的推广', shopper, 'InvitationCode/InvitationCode', '请用微信扫一扫'],
    ['活动须知', guest, 'richtext/richtext?mark=activityInstructions', '地推活动创建须知'],
    ['管理后台', guest, 'web/web_jl', '/web/admin/index/login'],
    ['敬请期待', guest, 'default-page/default?back=1', '页面正在维护中', '返回'],
    ['春茶故事', guest, `web/web_custom?url=${teaStory}`, `${teaStory}?sheight=`],
    ['心声社区', partner, 'rereda/heart', '沈知秋'],
    ['社群公告', partner, 'rereda/notice?id=1', '关于社群积分规则调整的公告'],
    ['zu积分', partner, 'rereda/indexOld', '1280'],
    ['拼团统计', partner, 'ypjz/statistics', '散养土鸡蛋'],
    ['红包统计', partner, 'hbhl/statistics', '全自动晴雨伞'],
    ['福利卡统计', partner, 'free/statistics', '苍山雪购买福利卡'],
    ['申购铺货', guest, 'bill/index', '山野土蜂蜜'],
    ['成员统计', partner, 'cbean/cbeanNew/member?id=1', '山有木兮'],
    ['云仓订单', partner, 'house/orderList?type=1&hid=12', 'YC269101'],
    ['云仓资金', partner, 'house/moneyRecord?hid=12', 'YC269111'],
  ]

  test.each(rows)('%s as %s opens %s', async (entry, as, ...target) => {
    await openTab('', as)
    await tapEntry(entry)
    await arriveAt(...target)
  })

  test('has no other entry', async () => {
    const { see } = await openTab('', partner)
    // The last row's entry stands for the rest: once it is shown, the tab is complete enough to
    // count.
    await see('云仓资金')
    // Neither of these leads to a page of the app: one starts the scanner, and the other has its
    // own test below.
    expect(buttonsOtherThan(rows.map(([entry]) => entry))).toEqual([['扫一扫'], ['福利专区']])
  })

  test('福利专区 opens the welfare mini program at its start page', async () => {
    vi.stubEnv('VITE_WELFARE_PROGRAM', 'gh_welfare')
    // The setting is needed while the tab opens. It is restored even if opening fails, so it
    // cannot leak into later tests.
    const { tap, asked } = await openTab('', guest).finally(vi.unstubAllEnvs)
    await tap('福利专区')
    // The request has an id and no path, which is what makes the program open at its start page.
    expect(asked.at(-1)).toEqual({ kind: 'openMiniProgram', fields: { id: 'gh_welfare' } })
  })

  // These entries stay visible to a guest, but lead to the login. Going back from there must
  // return to the home tab and not to the closed page.
  test.each(['澄岫社群', '社群活动', '阅读', '研学中心', '我的社群'])('%s is closed to a guest', async entry => {
    const { tap, see, back } = await openTab('', guest)
    await tap(entry)
    await arriveAt('login/login', '一键注册/登录')
    back()
    await see('猜你喜欢')
  })

  // Reuses the rows' targets but ignores their user: the guest becomes a user by logging in, and
  // must then land on the page first asked for, without a second tap.
  test.each(rows.filter(([entry]) => ['购物车', '旅游福利', '我的积分', '开直播'].includes(entry)))(
    'a guest who taps %s logs in and finds the page filled',
    async (entry, _, ...target) => {
      const { tap } = await openTab('', guest)
      await tapEntry(entry)
      // The terms have to be accepted before the login button is used.
      await tap('已阅读并同意')
      await tap('微信登录')
      await arriveAt(...target)
    },
  )
})

describe('the home tab’s banners', () => {
  /** In the host's order. The fourth has no link. */
  const targets: (Target | undefined)[] = [
    ['template/goodsDetails/goodsDetails?id=1', '山野土蜂蜜 500g'],
    teaStoryPage,
    ['free/vipCard', '可爱小夜灯'],
    undefined,
    ['classification/classification', '蜂蜜滋补'],
    ['integral/goodsDetails?id=56', '带吸管保温杯', '2600'],
    ['hbhl/goodsDetails?id=28', '全自动晴雨伞'],
    ['ypjz/goodsDetails?id=13&pinId=1', '雨前云雾绿茶', '5人团'],
    ['cbean/goodsDetails?id=64', '山野土蜂蜜 12瓶 整箱'],
  ]

  // A missing target means that the tap must lead nowhere.
  async function tapBanner(index: number, count: number, target: Target | undefined) {
    const banners = () => document.querySelectorAll('.banners .van-swipe-item')
    // The position means something only when the whole list is drawn, so the count is checked
    // before the click.
    await vi.waitFor(() => expect(banners()).toHaveLength(count))
    await user.click(banners()[index]!)
    if (target) return arriveAt(...target)
    // Gives an unwanted page the time to open. Checking at once would pass even if the tap did
    // navigate.
    await settle()
    expect(topPage().dataset.route).toBe('pages/tabBar/index')
  }

  // The position in the list doubles as the banner's index, so a change in the host's order shows
  // up here.
  test.each([...targets.entries()])('banner %i opens %s', async (index, target) => {
    await openTab('', guest)
    await tapBanner(index, targets.length, target)
  })

  // The host sends the type as a number or as text, and both must work. In these rows 2 and 3 go
  // with routes of the app and 1 with a web address, while 0 switches the link off. The rows
  // without a target, including the one for an unknown page, must stay on the home tab.
  test.each<[string, number | string, string, Target?]>([
    ['a tab', 2, '/pages/tabBar/nearby', ['tabBar/nearby', '营业时间']],
    ['a route without its leading slash', 3, 'pages/story/list', ['story/list', '一家茶室的十年']],
    ['a web address whose type is a text', '1', teaStory, teaStoryPage],
    ['a link that is switched off by a text', '0', '/pages/story/list'],
    ['a page that this version lacks', 2, '/pages/future/page'],
  ])('%s', async (_, open_type, linkurl, target) => {
    const ad = [{ imageurl: '', open_type, linkurl }]
    // Replaces the banners in replies that already contain some, and passes other replies on
    // untouched. The comma makes the function return the reply in either case.
    await openApp('', {
      changeReply: (reply: any) => (reply.data?.data?.ad && Object.assign(reply.data.data, { ad }), reply),
    })
    // The list now has a single banner, hence index 0 and a count of 1.
    await tapBanner(0, 1, target)
  })
})
