/*
 * Covers choosing college courses, from the rules for button labels and time lines to the
 * catalogue, the search and the payment page. The page tests open an address with a sample
 * student's token already stored, whose cart holds 隶书临摹班 for 380. They change `courses`,
 * `students` and `enrolments` directly to let the host move on behind the page's back. Held
 * replies fix the order in which answers arrive, so races between taps, replies and going back can
 * be repeated.
 */
import { within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { buttonOf, timeLines } from '@/areas/college/courses/labels'
import type { CourseOffer } from '@/areas/college/api'
import { payBill } from '../../sandbox'
import { courses, enrolments } from '../../sandbox/areas/college/courses'
import { sampleQuote } from '../../sandbox/areas/college/cart'
import { sampleToken, students } from '../../sandbox/areas/college/students'
import { isAt } from '../support/address'
import { openApp, pause, settle } from '../support/app'
import { holdReply } from '../support/holdReply'
import { loseReply, refuseOnce } from '../support/presets'
import { gone, press, see, tap, type } from '../support/screen'

const open = (address: string, options: { offline?: boolean } = {}) =>
  openApp(`#/pages/college/${address}`, { stored: { collegeToken: sampleToken }, ...options })
/**
 * Finds the row through the course's name and expects exactly one button in it, since `getByRole`
 * throws when there are several.
 */
const buttonOfRow = async (name: string) => within((await see(name)).closest('article')!).getByRole('button')
const choose = async (name: string) => user.click(await buttonOfRow(name))
/**
 * Looks the row up again on each try, so a list that is drawn anew in the meantime does no harm.
 */
const labelIs = (name: string, label: string) =>
  vi.waitFor(async () => expect((await buttonOfRow(name)).textContent!.trim()).toBe(label))

// The flags are ranked: a booked course wins over one in the cart, and that over a full one. A
// full course that is already in the cart can therefore still be taken out.
test.for([
  [{ is_buy: 1, is_cart: 1, is_full: 1 }, '已报名', undefined],
  [{ is_buy: 0, is_cart: 1, is_full: 1 }, '取消', 'remove'],
  [{ is_buy: 0, is_cart: 0, is_full: 1 }, '已满', undefined],
  [{ is_buy: 0, is_cart: 0, is_full: 0 }, '选课', 'add'],
] as const)('a course with %o has the button %s', ([flags, label, action]) => {
  expect(buttonOf(flags as CourseOffer)).toEqual({ label, action })
})

// Both types get the same `time_info`. Type 1 shows the span of dates and the weekday, type 2 just
// the start date with the hours.
test.for([
  [1, ['03-01至06-20', '每周三 09:00-10:30']],
  [2, ['03-01 09:00-10:30']],
] as const)('the time of a course of type %s', ([time_type, lines]) => {
  const time_info = {
    start_date: '03-01',
    end_date: '06-20',
    week_text: '每周三',
    start_time: '09:00',
    end_time: '10:30',
  }
  expect(timeLines({ time_type, time_info })).toEqual(lines)
})

describe('the catalogue', () => {
  test('courses chosen in quick succession each go in once, and "去支付" waits for them', async () => {
    const { sentTo } = await open('class?id=1')
    await see('共380.00元')
    // Holds the first addition open, so the second tap on the same course and the tap on 去支付 both
    // happen while it is pending.
    const slow = holdReply('interest_classes/cartAdd')
    await choose('楷书入门班')
    await choose('楷书入门班')
    await choose('硬笔书法班')
    await labelIs('硬笔书法班', '取消')
    await tap('去支付')
    await settle()
    expect(sentTo('interest_classes/genPay')).toEqual([])
    await slow.deliver()
    // 380 were in the cart, 楷书入门班 adds 360 and 硬笔书法班 the remaining 260. A price asked for before
    // the held reply could have missed a course.
    await see('￥1000.00')
    expect(sentTo('interest_classes/cartAdd').map(({ course_id }) => course_id)).toEqual(['1', '6'])
    // Adding courses changes the buttons without loading the list again.
    expect(sentTo('interest_classes/courseIndex')).toHaveLength(1)
  })

  test('the sheet takes a course out or empties the cart, and the list follows', async () => {
    const { back } = await open('class?id=1')
    await choose('楷书入门班')
    await see('共740.00元')
    await press('购物车')
    await press('移除隶书临摹班')
    await see('移除课程成功')
    await see('共360.00元')
    await tap('清空课程')
    await see('是否确认请空购物车')
    await tap('确定')
    await see('请选课程')
    // Going back closes the sheet and leaves the catalogue open below it, where the rows are then
    // checked.
    back()
    await gone('清空课程')
    await labelIs('楷书入门班', '选课')
    await labelIs('隶书临摹班', '选课')
  })

  test('after no answer to a change, cart and list show what the host holds', async () => {
    await open('class?id=1')
    // The host still takes the course and only its reply is lost, so the total rises from 380 to
    // 740 once the cart is read again.
    loseReply('interest_classes/cartAdd')
    await choose('楷书入门班')
    await see('共740.00元')
    await labelIs('楷书入门班', '取消')
  })

  test('a category without children stays empty through a late reply and a reload; a return selects the first', async () => {
    const { sentTo, back } = await open('class?id=1')
    await see('楷书入门班')
    // Keeps the courses of 音乐 back until 讲座 is selected. Arriving late, they must not fill the
    // list of a category they don't belong to.
    const late = holdReply('interest_classes/courseIndex')
    await tap('音乐')
    await tap('讲座')
    await late.deliver()
    await press('购物车')
    await press('移除隶书临摹班')
    await see('请选课程')
    await see('暂无可选课程')
    // 11 and 21 are the requests for the first category and 音乐. 讲座 has no children, so neither
    // selecting it nor the change of the cart sent one.
    expect(sentTo('interest_classes/courseIndex').map(({ cate_id }) => cate_id)).toEqual(['11', '21'])
    await tap('搜索课程')
    await isAt('college/search?id=1')
    back()
    await see('楷书入门班')
  })

  test('a cart that is not priced is explained, and then read again', async () => {
    await open('class?id=1')
    await see('共380.00元')
    courses.get(3)!.freePlaces = 0
    await tap('去支付')
    await see('“隶书临摹班”名额已满')
    // Emptied on the host while the message is open, so 请选课程 can only appear if the cart is read
    // again after 确定.
    students.get(1)!.cart = []
    await tap('确定')
    await see('请选课程')
    await labelIs('隶书临摹班', '已满')
  })

  test('without a network it offers a retry', async () => {
    const { net } = await open('class?id=1', { offline: true })
    await see('重新加载')
    net.down = false
    await tap('重新加载')
    await see('楷书入门班')
    await see('共380.00元')
  })
})

test('the search files its word, keeps it for reloads and shows the buttons as the host words them', async () => {
  const { sentTo, scrollDown } = await open('search?id=1')
  await type('搜索课程', '  {Enter}')
  await see('请输入搜索内容')
  await type('搜索课程', '班 {Enter}')
  await choose('楷书入门班')
  await labelIs('楷书入门班', '取消选课')
  await scrollDown()
  await see('手机摄影班')
  // The first page is asked for twice, by the search and again after the course was chosen, and
  // scrolling asks for the second. The space after 班 is sent as typed.
  expect(sentTo('interest_classes/courseIndex').map(({ keyword, page }) => keyword! + page)).toEqual([
    '班 1',
    '班 1',
    '班 2',
  ])
  await type('搜索课程', '茶{Enter}')
  await see('白族三道茶体验课')
  await type('搜索课程', '太')
  await gone('去支付')
  await tap('班')
  await see('去支付')
  // 班 was searched twice but is kept once, and 太 was typed without being submitted, so it isn't
  // kept.
  expect(JSON.parse(localStorage.classSearchHistory)).toEqual(['班 ', '茶'])
})

describe('paying', () => {
  const openPayment = () => open(`pay?a=380&u=${sampleQuote.id}`)

  test('a refusal, a lost order and a cancelled window each leave the page for another try', async () => {
    const { answers, sentTo } = await openPayment()
    refuseOnce('interest_classes/pay', '暂停缴费')
    await tap('去支付')
    await see('暂停缴费')
    expect(localStorage.collegePayState).toBe('0')
    await pause()
    loseReply('interest_classes/pay')
    await tap('去支付')
    await see('支付失败')
    await pause()
    answers.pay = 'cancelled'
    await tap('支付宝')
    // A double click must place one order, which the three entries below confirm: refused, lost
    // and cancelled.
    await user.dblClick(await see('去支付'))
    await see('支付失败')
    await see('需支付')
    expect(sentTo('interest_classes/pay').map(({ pay_type, pay_amount }) => `${pay_type} ${pay_amount}`)).toEqual([
      'wechat 380',
      'wechat 380',
      'alipay 380',
    ])
    expect(localStorage.collegePayState).toBe('0')
  })

  test('no payment window opens once the user has gone back', async () => {
    const { asked, back } = await open('class?id=1')
    await tap('去支付')
    await see('需支付')
    const order = holdReply('interest_classes/pay')
    await tap('去支付')
    // The host has the order by now but the page doesn't know it, which is the moment to go back.
    await order.handled
    back()
    await isAt('college/class?id=1')
    await gone('需支付')
    await order.deliver()
    await settle()
    expect(asked.map(({ kind }) => kind)).not.toContain('pay')
  })

  test('a course that the host books late leaves the cart and joins the user’s courses', async () => {
    // Books the course on the host, then makes the app read its news, so the open page has to
    // update itself without a tap.
    async function book() {
      enrolments.add({ student: 1, course: 3 })
      students.get(1)!.cart = []
      const { readNews } = await import('@/common/data/current')
      readNews()
    }
    await open('class?id=1')
    await see('共380.00元')
    await book()
    await see('请选课程')
    await labelIs('隶书临摹班', '已报名')
    await open('record')
    await see('行书提高班')
    await book()
    await see('隶书临摹班')
  })

  test('a payment window that never answers is neither a success nor a failure', async () => {
    const { answers, asked } = await openPayment()
    // The bill is paid as soon as the window opens, but the promise never settles, so the app gets
    // no result from the window.
    answers.pay = ({ order }: { order: string }) => new Promise(() => payBill(order))
    await tap('去支付')
    await vi.waitFor(() => expect(asked.some(({ kind }) => kind === 'pay')).toBe(true))
    // Leaves the app and returns to it, as happens when a payment app takes over. The faked state
    // is needed only while the event is dispatched.
    for (const state of ['hidden', 'visible'] as const) {
      const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state)
      document.dispatchEvent(new Event('visibilitychange'))
      visibility.mockRestore()
    }
    await see('支付中')
    expect(localStorage.collegePayState).toBe('0')
  })
})
