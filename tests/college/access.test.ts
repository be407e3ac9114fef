/*
 * Walks through the college's registration and login as a user would, from the first visit to a
 * paid course. The two helpers fill in the forms, and `fillRegistration` also requests a code and
 * reads it from the sandbox's own list. Failures are arranged before the tap that meets them, and
 * the requests sent show whether anything reached the host.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { codes } from '../../sandbox'
import { firstStudent } from '../../sandbox/areas/college/students'
import { isAt } from '../support/address'
import { openApp, pause } from '../support/app'
import { holdReply } from '../support/holdReply'
import { loseReply, refuseOnce } from '../support/presets'
import { see, tap, type } from '../support/screen'

const newcomer = { name: '段春兰', idcard: '53290119600102002X', mobile: '13912345678' }

async function logIn({ name, idcard }: typeof firstStudent) {
  await type('学员姓名', name)
  await type('学员身份证号', idcard)
  await tap('登录')
}

async function fillRegistration() {
  await type('学员姓名', newcomer.name)
  await type('学员身份证号', newcomer.idcard)
  await type('学员手机号', newcomer.mobile)
  await tap('获取验证码')
  // Waiting for the countdown makes sure the code has been issued before the newest one is read
  // from `codes`.
  await see(/^\d\ds$/)
  await type('验证码', codes.all.at(-1)!.code)
  await type('紧急联系人姓名', '段青青')
  await type('紧急联系人电话', '13900001111')
}

test('a guest registers, logs in, pays for two courses and finds them among hers', async () => {
  const { sentTo, asked } = await openApp()
  await tap('兴趣班')
  await tap('我是新学员，立即注册')
  await isAt('college/register')
  await fillRegistration()
  await tap('与本人关系')
  await tap('子女')
  await tap('立即注册')
  await see('注册成功')
  await tap('确定')
  await isAt('college/login')
  expect(sentTo('interest_classes/register')).toMatchObject([{ ...newcomer, urgent_relation: '2' }])

  await logIn(newcomer)
  await tap('我要报名')
  await tap('我已阅读 同意')
  await tap('洱海月湿地校区')
  await tap('选课')
  await see('共340.00元')
  await tap('运动')
  await see('八段锦晨练班')
  await tap('选课')
  // The second course adds 180.00 to the first one's 340.00, and the same 520.00 has to be in the
  // payment request.
  await see('共520.00元')
  await tap('去支付')
  await see('需支付')
  await tap('去支付')
  await tap('完成')
  await isAt('college/record')
  await see('楷书周末班')
  await see('八段锦晨练班')
  expect(sentTo('interest_classes/pay')).toMatchObject([{ pay_amount: '520.00', pay_type: 'wechat' }])
  expect(asked.find(({ kind }) => kind === 'pay')!.fields.provider).toBe('wxpay')
})

test('the login page ends the last login, and a failed one starts none', async () => {
  await openApp('#/pages/college/login', { stored: { collegeToken: 'earlier' } })
  await tap('登录')
  await see('请输入学员姓名')
  await logIn({ ...firstStudent, name: '沈' })
  await see('姓名或身份证号不正确')
  await pause()
  loseReply('interest_classes/login')
  await logIn(firstStudent)
  await see('登录失败')
  // Checked after a wrong name and a lost reply: the earlier token is gone, and the login whose
  // answer never came stored none.
  expect(localStorage.collegeToken).toBe('""')
})

test('the code counts down from 59, and only once it has been sent', async () => {
  await openApp('#/pages/college/register')
  await type('学员手机号', '1391234567')
  await tap('获取验证码')
  await see('请输入正确手机号')
  await type('学员手机号', newcomer.mobile)
  refuseOnce('Sms/send', '发送太频繁')
  await tap('获取验证码')
  await see('发送太频繁')
  await pause()

  // Only the interval functions are faked, so other timers keep running while the test waits for
  // text. This has to precede the tap, or the countdown would run on a real interval.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  onTestFinished(() => void vi.useRealTimers())
  const reply = holdReply('Sms/send')
  await tap('获取验证码')
  await reply.handled
  // The host has handled the request but its reply is held back, so the label must not have
  // changed yet.
  await see('获取验证码')
  await reply.deliver()
  await see('59s')
  // 50 seconds from 59 leave 9, shown with a leading zero. Nine more bring the button's label
  // back.
  vi.advanceTimersByTime(50_000)
  await see('09s')
  vi.advanceTimersByTime(9000)
  await see('获取验证码')
})

test('without the relations nothing is registered; they are asked for again first', async () => {
  const refuseRelations = () => refuseOnce('interest_classes/home', '系统繁忙')
  const { sentTo } = await openApp('#/pages/college/register', { prepare: refuseRelations })
  await fillRegistration()
  // The first refusal met the page's opening, this one meets the renewed request made by the tap.
  // Only the next tap gets the relations and registers, with relation 1 since none was picked.
  refuseRelations()
  await tap('立即注册')
  await see(/没有加载出来/)
  expect(sentTo('interest_classes/register')).toEqual([])
  await tap('立即注册')
  await see('注册成功')
  expect(sentTo('interest_classes/register')).toMatchObject([{ urgent_relation: '1' }])
})
