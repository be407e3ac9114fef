/*
 * Signs in as a seeded user, reaches a notice by one of three ways (a tap in the chat tab, the
 * popup on the home tab or a push from the device), and checks what opens. An expected place is a
 * Target, an address followed by texts to be found there, which is spread into `arriveAt` so that
 * several cases can share it. The seeded `notices` table supplies the messages to tap. The push
 * tests add their own row to it through the `prepare` callback of `openApp`, under the id that the
 * payload names.
 */
import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import type { PushEvent } from '@/kit/device'
import { categories, notices } from '../../sandbox/areas/chat/notices/table'
import { isShown, openApp, settle, shopper } from '../support/app'
import { arriveAt, topPage, type Target } from './arrival'

/**
 * The last four digits of a mobile are the user's id: '13800000002' ends in '0002', which is user
 * 2. `tapMessage` relies on this to find a person's rows.
 */
const [winner, partner, surveyed] = ['13800000002', '13800000003', '13800000005']

const tickets: Target = ['report/ticket?id=&type=activity', '可用的福利券']
const dividends: Target = ['bonusNew/bonus', '参股商品', '山野土蜂蜜']
const books: Target = ['book/index', '小店经营笔记']

describe('a system message', () => {
  /** The message's own page, whose address depends on the seeds. */
  const detail = 'detail'
  // A source may stand here twice when the outcome depends on the user: `contract_fill` leads the
  // partner to the contract but the shopper to the message's own page.
  const rows: [source: string, as: string, target: Target | typeof detail][] = [
    ['', shopper, detail],
    ['feed_back', shopper, ['feedback/message', '您反馈的视频卡顿问题已经修复']],
    ['inform', shopper, ['feedback/complaintMsg', '您投诉的内容已核实并下架']],
    ['goods_dividend_audit', partner, dividends],
    ['shop_stockholder', partner, dividends],
    ['goods_stockholder', partner, dividends],
    ['order_dividend_award', partner, dividends],
    ['w_order_dividend_award', partner, dividends],
    ['cp_order_dividend_award', partner, dividends],
    ['activity', shopper, ['report/detail?id=1', '洱海生态廊道晨跑']],
    ['activity_tc', shopper, ['train/detail?id=1', '茶艺百日训练营', '已报名']],
    ['book_month_card', shopper, books],
    ['book_year_card', shopper, books],
    ['contract_fill', partner, ['tools/contract/contractDetail?id=31&fid=8', '合同第1页']],
    ['contract_fill', shopper, detail], // signed meanwhile
    ['ticket', shopper, tickets],
  ]
  const approvals = [
    ['approval_audit', '/pagesTools/approve/applyDetail1?id=1'],
    ['approval_apply', '/pagesTools/approve/applyDetail?id=1'],
  ]

  /** Goes from the chat tab to the user's newest message of this source, and taps it. */
  async function tapMessage(source: string, as: string) {
    const app = await openApp('#/pages/tabBar/chatNew', { as })
    // The newest row is taken because a source can have several for one user. A pair of source and
    // user without a seeded row leaves `notice` undefined, and the test then fails where its
    // category is read.
    const [notice] = notices
      .filter(row => row.source === source && row.user === Number(as.slice(-4)))
      .sort((a, b) => b.at - a.at)
    await app.tap('系统消息')
    await app.tap(categories[notice!.category].title)
    await app.tap(notice!.title)
    return { ...app, notice: notice! }
  }

  test.each(rows)('of the source "%s" to %s opens %s', async (source, as, target) => {
    const { notice, sentTo } = await tapMessage(source, as)
    // The id in this address is known only once the row has been found, so the table holds a
    // marker in place of a target.
    if (target === detail) return arriveAt(`chat/message/messageDetail?id=${notice.id}`, notice.content)
    await arriveAt(...target)
    // A message that leads elsewhere must not ask the host for its detail. This is checked after
    // the arrival, when the tap has taken effect.
    expect(sentTo('notify/detail')).toEqual([])
  })

  test.each(approvals)('of the source "%s" opens the mini program at %s', async (source, path) => {
    const { asked } = await tapMessage(source!, shopper)
    expect(asked.at(-1)).toMatchObject({ kind: 'openMiniProgram', fields: { path, preview: false } })
  })

  test('has no other source', async () => {
    await openApp()
    // Comparing sets works both ways: a new seeded source without a row above fails, and so does a
    // row whose source is no longer seeded. The two `contract_fill` rows count once.
    expect(new Set(notices.all.map(({ source }) => source))).toEqual(
      new Set([...rows, ...approvals].map(row => row[0])),
    )
  })

  test('loses its dot although the host is not told', async () => {
    const { back, see } = await tapMessage('ticket', winner)
    await arriveAt(...tickets)
    back()
    await see('福利到账')
    // The query also finds elements that are hidden, so they are filtered out before counting. One
    // dot must remain, that of another message.
    expect(screen.getAllByLabelText('未读').filter(isShown)).toHaveLength(1)
  })
})

describe('a notice on the home tab', () => {
  test('of a won ticket opens the tickets', async () => {
    const { tap } = await openApp('', { as: winner })
    await tap('立即查看')
    await arriveAt(...tickets)
  })

  test('of a survey opens its form', async () => {
    await openApp('', { as: surveyed })
    await arriveAt('form/form?id=12', '总体满意度')
  })

  test('of a contract opens it for signing', async () => {
    const { press } = await openApp('', { as: partner })
    await press('去签署')
    // The time stamp is made while the app runs, so it is read from the address. Until it is
    // there, `exec` gives null, the index throws, and `waitFor` tries again.
    const ts = await vi.waitFor(() => /ts=(\d{10})&/.exec(location.hash)![1])
    await arriveAt(`tools/contract/contractDetail?id=31&ts=${ts}&fid=8&source=comp`, '合同第1页')
  })

  test.each<[string, ...Target]>([
    ['去支付', 'bill/purchaseDetail?id=701', '小满农场', '125.80'],
    ['去查看', 'bill/purchase?bid=702', '营业执照'],
  ])('of a decided purchase: %s opens %s', async (button, ...target) => {
    const { press, see } = await openApp('', { as: partner })
    // The partner is met by another popup first, which has to be closed before the purchase notice
    // is awaited.
    await press('关闭')
    await see('消息通知')
    await user.click(screen.getAllByText(button)[0]!)
    await arriveAt(...target)
  })
})

describe('a push', () => {
  const content = '微信收款59.90元'
  const payload = { params: { id: 500, title: '收款到账通知', content, is_show: 1, is_read: 0 } }
  const message: Target = ['chat/message/messageDetail?id=500', content]
  const tapOn = (payload: unknown): PushEvent => ({ type: 'click', data: { payload } })
  // Returns a callback, so that the row is added when `openApp` runs it. Its title is empty, so
  // the title expected in the notification can only come from the payload.
  const sendTo = (user: number) => () =>
    notices.add({ id: 500, user, category: 'income', source: '', source_id: 0, title: '', content, at: Date.now() })

  test('that arrives leaves the page alone; a tap on its notification opens the message over it', async () => {
    const { push, asked, see, back } = await openApp('#/pages/cart/cart', { as: shopper, prepare: sendTo(1) })
    await see('购物车')
    // An arriving push carries its payload as JSON text inside `content`, unlike a tap, which
    // carries it as `payload`.
    push({ type: 'receive', data: { content: JSON.stringify(payload) } })
    await arriveAt('cart/cart', '手冲咖啡豆')
    const { fields } = asked.find(({ kind }) => kind === 'notify')!
    expect(fields).toMatchObject({ title: '收款到账通知', content })
    // Hands back exactly what the app attached to its own notification, so this also proves that
    // the attached payload is enough to find the message.
    push(tapOn(fields.payload))
    await arriveAt(...message)
    expect(notices.get(500)!.readAt).toBeDefined()
    back()
    await arriveAt('cart/cart', '手冲咖啡豆')
  })

  test.each([
    ['as an object', payload],
    ['as JSON', JSON.stringify(payload)],
  ])('that starts the app, %s, opens its message over the home tab', async (_, payload) => {
    const { back, see } = await openApp('', { as: shopper, launchedBy: tapOn(payload), prepare: sendTo(1) })
    await arriveAt(...message)
    back()
    await see('看直播')
  })

  test('that starts the app is not covered by the survey, which opens afterwards', async () => {
    // The row goes to user 5, the one with the survey, so that message and form compete for the
    // same start.
    const { back } = await openApp('', { as: surveyed, launchedBy: tapOn(payload), prepare: sendTo(5) })
    await arriveAt(...message)
    back()
    await arriveAt('form/form?id=12', '总体满意度')
  })

  test('that starts the app of a guest shows its message after the login', async () => {
    const { tap } = await openApp('', { launchedBy: tapOn(payload), prepare: sendTo(1) })
    await tap('已阅读并同意')
    await tap('微信登录')
    await arriveAt(...message)
  })

  test('that names no message opens nothing', async () => {
    const { push, see } = await openApp('', { as: shopper })
    await see('看直播')
    // In turn: no payload, broken JSON, no `params`, and `params` without an id. The page is
    // checked once after all four, so a single one that opened something would fail the test.
    for (const payload of [undefined, '{', {}, { params: {} }]) push(tapOn(payload))
    await settle()
    expect(topPage().dataset.route).toBe('pages/tabBar/index')
  })
})
