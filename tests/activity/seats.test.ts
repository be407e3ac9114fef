import { screen } from '@testing-library/dom'
import { describe, expect, test, vi } from 'vitest'
import { batchCode, seatCode } from '../../sandbox/areas/activity/checkIn/codes'
import { signUps } from '../../sandbox/areas/activity/signUps'
import { isAt } from '../support/address'
import { pause } from '../support/app'
import { loseReply, refuseOnce } from '../support/presets'
import { valueIn } from '../support/steps'
import { open, submitAttendee } from './signUpSteps'

// happy-dom has no canvas.
vi.mock('@/common/share/canvas', () => ({ drawCode: async (text: string) => `blob:${text}` }))

describe('my sign-ups', () => {
  test('a seat is filled in two steps, and the list then shows its attendee', async () => {
    const { see, gone, tap, sentTo } = await open('report/reportList?id=12')
    await tap('填写')
    await submitAttendee('杨一帆', '填写信息')
    await see('报名信息确认')
    expect(signUps.get(3)!.answers).toBeUndefined()
    await tap('确定')
    await see('您已成功报名“云岭茶山一日采茶行”')
    await tap('报名记录')
    await see('13912345678')
    await gone('填写')
    expect(sentTo('activity/fillInfo').map(({ is_check }) => is_check)).toEqual([1, 0])
    expect(sentTo('activity/signSearch')).toEqual([])
  })

  test('editing starts from the row, survives a refusal and leaves nothing in the storage', async () => {
    const prepare = () => Object.assign(signUps.get(2)!.answers!, { gender: 2, service_id: 3, district: 532901 })
    const { see, gone, tap } = await open('report/reportList?id=12', { prepare })
    await tap('编辑')
    await see('云南省 大理白族自治州 大理市')
    expect(['请输入真实姓名', '用于购买活动保险'].map(valueIn)).toEqual(['何远山', ''])
    await submitAttendee('何近水', '填写信息')
    await see('报名信息确认')
    refuseOnce('activity/fillInfo', '请稍后再试')
    await tap('确定')
    await see('请稍后再试')
    await see('报名信息确认')
    screen.getAllByText('确定').at(-1)!.click()
    await gone('请稍后再试')
    await tap('确定')
    await see('恭喜何近水')
    expect(signUps.get(2)!.answers).toMatchObject({ name: '何近水', gender: 2, service_id: '3', district: 532901 })
    expect(localStorage.reportFill).toBeUndefined()
  })

  test('a seat that somebody else has filled meanwhile is not taken from him unasked', async () => {
    const { see, gone, tap, sentTo } = await open('report/reportList?id=12')
    await tap('填写')
    await see('填写信息')
    signUps.get(3)!.answers = { ...signUps.get(2)!.answers!, name: '小甲', mobile: '13900002001' }
    await submitAttendee('杨一帆', '填写信息')
    await see('小甲 13900002001')
    await tap('取消')
    await gone('小甲 13900002001')
    expect(sentTo('activity/fillInfo')).toEqual([])
    await tap('填写信息')
    await tap('替换')
    await see('报名信息确认')
  })

  test('a stored 0, also as a text, is no answer', async () => {
    const unanswered = { gender: '0', service_id: '0', province_id: '0', city_id: '0', district_id: '0', area_name: '' }
    const { see, sentTo } = await open('report/report1?id=2&aid=12&s=fill1', {
      stored: { reportFill: { id: '2', name: '何远山', mobile: '13900001234', docking_name: '沈木兮', ...unanswered } },
    })
    await submitAttendee('何近水', '填写信息')
    await see('报名信息确认')
    expect(sentTo('activity/fillInfo')[0]!.apply_detail).toEqual(
      expect.arrayContaining([
        { type: 'gender', value: 1 },
        { type: 'area', value: [] },
        { type: 'service_id', value: '' },
      ]),
    )
  })

  test('a seat goes to WeChat as a card, and the batch code as a picture', async () => {
    const { tap, asked } = await open('report/reportList?id=12')
    for (const text of ['转赠', '批量签到', '转发', '微信好友']) await tap(text)
    expect(asked.filter(({ kind }) => kind === 'wechatShare').map(({ fields }) => fields)).toMatchObject([
      {
        title: '转赠您一个“云岭茶山一日采茶行”报名名额',
        path: '/pagesTemplate/template/report/report1?id=3&aid=12&s=fill2',
      },
      { kind: 'image', image: `blob:${batchCode({ user: 1, activity: 12 })}` },
    ])
  })

  test("an ended activity's seats can't be filled, given away or checked in", async () => {
    const { see } = await open('report/reportList?id=5')
    for (const text of ['填写', '转赠', '签到二维码']) expect((await see(text)).closest('button')!.disabled).toBe(true)
  })
})

describe('the check-in', () => {
  const scanned = (code: string, as = '13800000003') => open(`report/signInfo?q=${encodeURIComponent(code)}`, { as })

  test('a batch is checked in once; one of its seats then gets another verdict', async () => {
    const { see, tap, answers } = await scanned(batchCode({ user: 1, activity: 12 }))
    await see('138****0001')
    await see('何远山')
    await tap('确认签到')
    await see('签到成功')
    answers.scan = seatCode({ id: 2 })
    await pause()
    await tap('继续扫码')
    await tap('确认签到')
    await see('已签到，请勿重复签到')
    await tap('退出')
    await see('签到成功')
    await tap('退出')
    await isAt('tabBar/index')
  })

  test('after a lost answer, "already checked in" says that it may be the try just made', async () => {
    const { see, tap, gone } = await scanned(seatCode({ id: 2 }))
    loseReply('activity/confirmSignin')
    await tap('确认签到')
    await see('网络异常，请检查网络')
    await tap('确认签到')
    await see('已签到，请勿重复签到')
    await see('可能就是刚才没有收到结果的那次签到')
    const { openPage } = await import('@/kit/pages')
    await openPage('pages/report/signInfo', { q: seatCode({ id: 2 }) })
    await tap('确认签到')
    await see('已签到，请勿重复签到')
    await gone('可能就是刚才没有收到结果的那次签到')
  })

  test.each([
    ['too early', seatCode({ id: 4 }), '13800000003', '签到尚未开始', true],
    ['not one of the staff', seatCode({ id: 1 }), '13800000002', '您不是本次活动的工作人员', false],
    ['no valid code', '{"s":"activity_signin","k":"a&b=#+ %"}', '13800000003', '签到码无效', false],
  ])('%s', async (_, qrcode, as, verdict, canScanOn) => {
    const { see, tap, sentTo } = await scanned(qrcode, as)
    await tap('确认签到')
    await see(verdict)
    expect(sentTo('activity/confirmSignin')).toEqual([{ qrcode }])
    expect(!!screen.queryByText('继续扫码')).toBe(canScanOn)
    expect(signUps.filter(row => row.checkedInAt && [1, 4].includes(row.id))).toEqual([])
  })
})
