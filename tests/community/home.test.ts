/*
 * Tests the community's home and the pages around it: admission, retries, sharing, the curve of
 * points and the password. Most tests open one page as a member and alter a single reply of the
 * host just before the page reads it again. The password test runs as one chain, since the code,
 * the new password and the login each depend on the step before.
 */
import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { curveLine } from '@/components/charts/curve'
import { codes } from '../../sandbox'
import { pause, settle, shopper } from '../support/app'
import { changeReplyOnce } from '../support/changeReply'
import { longPress } from '../support/longPress'
import { nextCall } from '../support/presets'
import { field, pullDown } from '../support/steps'
import { isAt, member, onPanel, open } from './support'

test('whoever is no member is told so, and gets in once admitted', async () => {
  const { see, tap } = await open('index', { as: shopper })
  await see('您还未加入澄岫社群，请联系客服')
  // Admits the shopper on the host while the page is open, so only the reload can bring the
  // member's home.
  onPanel('members', 'Admit', { mobile: shopper })
  await tap('重新加载')
  await see('见习zu')

  await tap('新商业研读班')
  await see('总人数：302')
  await tap('班级积分')
  await settle()
  await isAt('class')
})

test.each([
  ['class', 'study_class/home', 'study_class/userIndex', '启航一班'],
  ['tjMain', 'social_group/iaIndexSearchConf', 'social_group/iaIndex', '总人数：181'],
  ['userInfo', 'social_group/myInfo', 'social_group/myAgentCompanyIndex', '1280'],
])('the retry of %s also reads what failed beside its list', async (page, head, list, text) => {
  // Fails the head's request and the list's before the page opens. One tap on the list's retry
  // must repeat both, and for some pages the awaited text comes from the head.
  const { see, tap } = await open(page, { prepare: () => [head, list].forEach(action => nextCall(action)) })
  await settle()
  await tap('加载失败，点击重试')
  await see(text)
})

test('a long press copies the bare address, without a message', async () => {
  const { see, asked } = await open('heart')
  await longPress(await see('邮箱：points@example.com'))
  // The label 邮箱： in front of the address must not be copied with it.
  expect(asked.filter(({ kind }) => kind === 'copy')).toEqual([
    { kind: 'copy', fields: { text: 'points@example.com' } },
  ])
  expect(document.body.textContent).not.toContain('复制')
})

test('a home without banners, level and mailboxes shows none of them', async () => {
  const { see, gone } = await open('index')
  await see('金牌讲师')
  // The rest of the reply is kept, so what disappears does so because of these three empty fields.
  changeReplyOnce('social_group/home', (home: object) => ({
    ...home,
    sg_banner_list: [],
    sg_voice_list: [],
    sg_level: '',
  }))
  await pullDown()
  await see('暂无数据')
  await gone('资深zu')
  // Limited to this page's own element, and it checks that no empty carousel is left standing.
  expect(document.querySelector('[data-route$="rereda/index"] .van-swipe')).toBeNull()
})

test.each([
  ['index', 'community', '澄岫社群'],
  ['class', 'classIntegral', '新商业研读班积分'],
  ['partnerList', 'partnerIntegral', '合伙人成长营积分'],
  ['train', 'trainIntegral', 'vizivor积分'],
])('%s is shared as a card', async (page, source, title) => {
  const { press, see, tap, gone, asked } = await open(page)
  await press('分享')
  await see('澄岫好友')
  await gone('澄岫朋友圈')
  expect(JSON.parse(localStorage.shareData)).toMatchObject({ source, title, intro: title, id: '', codeNew: '' })
  await tap('微信好友')
  // The path starts with `pagesUser` although the app's own address uses another prefix, and the
  // picture has to carry the parameters that resize it.
  expect(asked.find(({ kind }) => kind === 'wechatShare')!.fields).toMatchObject({
    title,
    path: `/pagesUser/rereda/${page}`,
    image: expect.stringMatching(/rereda\/\w+Share\.png\?x-oss-process=image\/resize,h_500,w_400,m_fill$/),
  })
})

test('the older home praises only a month with points', async () => {
  const { see, gone } = await open('indexOld')
  await see(/^本月超过/)
  // A month without points loses the line of praise but keeps the figure itself.
  const month_info = { current_month_integral: '0', current_month_exceed_ratio: '0%', month_stat: [] }
  changeReplyOnce('social_group/home', (home: object) => ({ ...home, month_info }))
  await pullDown()
  await gone(/^本月超过/)
  await see('本月获得积分')
})

// Heights grow downwards, so a curve that dips below the axis has a y above the largest top. The
// control points are read as well as the ends, and a Bézier curve can't leave the area they span.
// For 0.2, 1, 1, 0, 1 no y may exceed 1, where careless smoothing would overshoot.
test.each([[[0.2, 1, 1, 0, 1]], [[1, 1, 1]], [[0.5]]])('the curve through %j stays on or above the axis', tops => {
  const heights = [...curveLine(tops)!.matchAll(/[\d.]+,([^,A-Z]+)/g)].map(([, y]) => Number(y))
  expect(Math.max(...heights)).toBe(Math.max(...tops))
})

describe('the password', () => {
  test('is reset with a code that never stands in the address, and then lets the member in', async () => {
    const { see, tap, type, sentTo } = await open('enter')
    await type('请输入社群密码', '  ')
    await tap('确认登录')
    await see('请输入密码')

    await tap('修改密码')
    await tap('发送验证码')
    await tap(/^5\ds$/)
    await type('请输入验证码', 'x')
    await tap('确认')
    await see('验证码不正确')
    expect(sentTo('Sms/send')).toEqual([{ mobile: member, event: 'common' }])
    // The newest code the sandbox issued, read only after a wrong one has been refused.
    const captcha = codes.all.at(-1)!.code
    await type('请输入验证码', captcha)
    await pause()
    await tap('确认')
    await isAt('setPass')
    expect(sentTo('Sms/check').at(-1)).toEqual({ mobile: member, event: 'common', captcha })

    // The order matters, as the last pair succeeds and leaves the page. 8642 with a space after it
    // differs from 8642, so the comparison doesn't trim.
    for (const [first, second, message] of [
      [' ', '1', '请输入新密码'],
      ['8642', ' ', '请再次输入密码'],
      ['8642', '8642 ', '两次输入密码不一致'],
      ['8642', '8642', '修改成功'],
    ] as const) {
      await type('请输入社群密码', first)
      await type('再次输入', second)
      await tap('确认')
      await see(message)
    }
    await isAt('enter')

    await type('请输入社群密码', '123456')
    await tap('确认登录')
    await see('社群密码不正确')
    // A refused password stays in its field to be corrected.
    expect(field('请输入社群密码').value).toBe('123456')
    await type('请输入社群密码', '8642')
    await pause()
    await tap('确认登录')
    await isAt('index')
  })

  test('needs a mobile number for its code', async () => {
    // This user logs in with a mail address, so there is no number to send a code to.
    const { see, tap, sentTo } = await open('sendCode', { as: 'demo@example.com' })
    await tap('发送验证码')
    await see('未获取到手机号')
    expect(sentTo('Sms/send')).toEqual([])
  })

  test('counts its last seconds with two digits', async () => {
    const { see } = await open('sendCode')
    const button = await see('发送验证码')
    // The button is found before the interval is faked, and the click comes after, so the
    // countdown runs on the fake one. 50 seconds from 59 leave 09s.
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
    await user.click(button)
    await settle()
    await vi.advanceTimersByTimeAsync(50_000)
    expect(screen.queryByText('09s')).not.toBeNull()
  })
})
