import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { campSignUps } from '../../sandbox/areas/activity/signUps'
import { log } from '../../sandbox/core/log'
import { isAt } from '../support/address'
import { pause, restartApp, settle } from '../support/app'
import { changeReplyOnce } from '../support/changeReply'
import { holdReply } from '../support/holdReply'
import { holdUploads, photos } from '../support/pictures'
import { refuseOnce } from '../support/presets'
import { valueIn } from '../support/steps'
import { open, submitAttendee } from './signUpSteps'

const idcard = '532901199203150026'
const idHint = '用于购买活动保险'

test('the checks run in the order of the fields, and the answers go out with the hidden ones', async () => {
  const { see, tap, type, press, sentTo } = await open('report/report?id=3&count=0&cid=')
  const steps = [
    ['请输入真实姓名', '', '请输入姓名'],
    ['请输入真实姓名', '一二三四五六七', '名字最多6个字'],
    ['请输入真实姓名', '杨一帆', '请输入手机号'],
    ['请输入手机号', '2391234567', '请输入正确的手机号'],
    ['请输入手机号', '13912345678', '请输入身份证号'],
    [idHint, idcard.slice(1), '请输入18位身份证号码'],
    [idHint, idcard, '请选择所在地区'],
  ] as const
  for (const [hint, text, message] of steps) {
    if (text) await type(hint, text)
    await tap('立即报名')
    await see(message)
  }
  await tap('请选择省市区')
  for (const name of ['云南省', '曲靖市', '沾益区', '确定', '请选择', '昆明服务中心', '立即报名']) await tap(name)
  await see('请查看并同意协议')
  expect(sentTo('activity/genPay')).toEqual([])

  await press('请勾选', 'checkbox')
  await tap('立即报名')
  await see('报名信息确认')
  const area = [530000, 530300, 530303]
  const values = {
    name: '杨一帆',
    gender: 1,
    mobile: '13912345678',
    idcard,
    docking_name: '',
    area,
    service_id: 2,
    photo: '',
  }
  const apply_detail = Object.entries(values).map(([type, value]) => ({ type, value }))
  expect(sentTo('activity/genPay')).toEqual([{ activity_id: '3', apply_detail }])
  expect(JSON.stringify(log())).not.toContain(idcard)
})

test('a form that the phone has ended behind its camera comes back without the ID number; a back press asks', async () => {
  const { tap, type } = await open('report/report?id=2&count=0&cid=')
  await type('请输入真实姓名', '杨一帆')
  await type(idHint, idcard)
  await tap('女')
  const { see, back } = await restartApp()
  await see('证明照片')
  expect(valueIn('请输入真实姓名')).toBe('杨一帆')
  expect(valueIn(idHint)).toBe('')
  expect(screen.getByRole('radio', { name: '女' }).getAttribute('aria-checked')).toBe('true')
  back()
  await see('填写的内容不会保留，要离开吗？')
})

test('an activity that did not load offers a retry and no form', async () => {
  const prepare = () => refuseOnce('activity/show', '系统繁忙')
  const { see, tap } = await open('report/report?id=2&count=0&cid=', { prepare })
  await see('重新加载')
  expect(screen.queryByText('立即报名')).toBeNull()
  await tap('重新加载')
  await see('证明照片')
})

test('pricing waits for a photo on its way', async () => {
  const { see, tap, type, press, answers, sentTo } = await open('report/report?id=9&count=0&cid=')
  await type('请输入真实姓名', '杨一帆')
  await tap('请勾选')
  answers.choose = photos('proof')
  const uploadOf = holdUploads()
  await press('证明照片')
  await tap('从相册选择')
  const upload = await uploadOf('proof')
  await user.click(await see('立即报名'))
  await settle()
  expect(sentTo('activity/genPay')).toEqual([])
  upload.pass()
  await see('已上传')
})

describe('earlier data', () => {
  test('fill the form, except what was typed while they were on their way', async () => {
    const { see, type } = await open('report/report?id=2&count=0&cid=')
    await type('请输入真实姓名', '沈木兮')
    const reply = holdReply('activity/signSearch')
    await type('请输入对接人姓名', '新对接人')
    await reply.deliver()
    await see('云南省 大理白族自治州 大理市')
    await see('大理服务中心')
    expect([idHint, '请输入手机号', '请输入对接人姓名'].map(valueIn)).toEqual([idcard, '13800000001', '新对接人'])
    screen.getByRole('radio', { name: '女', checked: true })
  })

  test('of the later look-up win, and a null among them empties its field', async () => {
    const { type } = await open('report/report?id=12&count=0&cid=')
    const first = holdReply('activity/signSearch')
    await type('请输入手机号', '13800000001')
    await user.tab()
    await first.handled
    await type('请输入手机号', '13900001234')
    await user.tab()
    await vi.waitFor(() => expect(valueIn('请输入真实姓名')).toBe('何远山'))
    await first.deliver()
    expect(['请输入真实姓名', idHint].map(valueIn)).toEqual(['何远山', ''])
  })

  test('never go out for somebody else: another name empties what they filled, hidden fields too', async () => {
    const { see, tap, type, sentTo } = await open('report/report?id=12&count=0&cid=')
    await type('请输入真实姓名', '沈木兮')
    await user.tab()
    await see('云南省 大理白族自治州 大理市')
    await type('请输入真实姓名', '段青青')
    await type('请输入手机号', '13912345678')
    await tap('请勾选')
    await tap('立即报名')
    await see('报名信息确认')
    const values = { name: '段青青', gender: 1, mobile: '13912345678', idcard: '', docking_name: '', area: [] }
    const apply_detail = Object.entries({ ...values, service_id: '', photo: '' }).map(([type, value]) => ({
      type,
      value,
    }))
    expect(sentTo('activity/genPay')).toEqual([{ activity_id: '12', apply_detail }])
  })

  test("a mother's number leaves her child's name, and fills in nothing of hers", async () => {
    const { type, sentTo } = await open('report/report?id=12&count=0&cid=')
    await type('请输入真实姓名', '沈小禾')
    await type('请输入手机号', '13800000001')
    await user.tab()
    await settle()
    expect(sentTo('activity/signSearch')).toHaveLength(2)
    expect(['请输入真实姓名', idHint].map(valueIn)).toEqual(['沈小禾', ''])
  })

  test('a corrected number stays when the name is merely touched', async () => {
    const { type, sentTo } = await open('report/report?id=12&count=0&cid=')
    await type('请输入真实姓名', '沈木兮')
    await user.tab()
    await vi.waitFor(() => expect(valueIn('请输入手机号')).toBe('13800000001'))
    await type('请输入手机号', '13912345678')
    await user.click(screen.getByPlaceholderText('请输入真实姓名'))
    await user.tab()
    await settle()
    expect(valueIn('请输入手机号')).toBe('13912345678')
    expect(sentTo('activity/signSearch').map(({ keyword }) => keyword)).toEqual(['沈木兮', '13912345678'])
  })

  test("are never another user's", async () => {
    const { type, sentTo } = await open('report/report?id=12&count=0&cid=', { as: '13800000002' })
    await type('请输入真实姓名', '沈木兮')
    await user.tab()
    await settle()
    expect(sentTo('activity/signSearch')).toEqual([{ keyword: '沈木兮', type: '0' }])
    expect(valueIn(idHint)).toBe('')
  })

  test('may lack the name that they were found by', async () => {
    const { type } = await open('report/report?id=12&count=0&cid=')
    changeReplyOnce('activity/signSearch', (found: object) => ({ ...found, name: undefined }))
    await type('请输入真实姓名', '沈木兮')
    await user.tab()
    await vi.waitFor(() => expect(valueIn('请输入手机号')).toBe('13800000001'))
  })

  test('go out like typed ones: a mobile number as a text', async () => {
    const { see, tap, type, sentTo } = await open('report/report?id=12&count=0&cid=')
    await type('请输入真实姓名', '沈木兮')
    await user.tab()
    await see('云南省 大理白族自治州 大理市')
    await tap('请勾选')
    await tap('立即报名')
    await see('报名信息确认')
    const { apply_detail } = sentTo('activity/genPay')[0] as unknown as { apply_detail: object[] }
    expect(apply_detail).toContainEqual({ type: 'mobile', value: '13800000001' })
  })

  test('hold a photo that returns when another is refused, but never under another name', async () => {
    const { see, tap, type, press, answers } = await open('train/report?id=2&fee=199.00&cid=')
    const shownPhoto = () => screen.queryByRole('button', { name: '正面照' })?.querySelector('img')?.src
    await type('请输入姓名', '沈木兮')
    await user.tab()
    await vi.waitFor(() => expect(shownPhoto()).toContain('woman-artist'))
    answers.choose = photos('own')
    refuseOnce('ali_yun_img_upload/upload', '图片太大')
    await press('正面照')
    await tap('从相册选择')
    await see('图片太大')
    expect(shownPhoto()).toContain('woman-artist')
    await type('请输入姓名', '段青青')
    await vi.waitFor(() => expect(shownPhoto()).toBeUndefined())
  })

  test('leave the region empty where one of its names is not found', async () => {
    const prepare = () => (campSignUps.get(2)!.answers.district_id = 532999)
    const { see, tap, type } = await open('train/report?id=2&fee=199.00&cid=', { prepare })
    await type('请输入姓名', '沈木兮')
    await user.tab()
    await settle()
    expect(valueIn('请输入身份证号')).toBe(idcard)
    await tap('立即报名')
    await see('请选择所在区域')
  })
})

describe('a refused pricing', () => {
  test('with code 1000 leads to the sign-ups', async () => {
    const { tap } = await open('report/report?id=1&count=0&cid=')
    await submitAttendee('沈木兮')
    await tap('立即查看')
    await isAt('report/reportList?id=1')
  })

  test('with code 1001 only informs, and keeps the form', async () => {
    const { see, gone, tap } = await open('report/report?id=11&count=0&cid=')
    await submitAttendee()
    await see('本次活动仅限业务合伙人报名')
    await tap('确定')
    await gone('本次活动仅限业务合伙人报名')
    expect(valueIn('请输入真实姓名')).toBe('杨一帆')
  })
})

test('"申请复训" stays for the visit', async () => {
  const { see, tap, type, sentTo } = await open('report/report?id=12&count=0&cid=')
  await submitAttendee('沈木兮')
  await see('申请复训')
  await tap('取消')
  await type('请输入真实姓名', '杨一帆')
  await type('请输入手机号', '13912345678')
  await pause()
  await tap('立即报名')
  await see('杨一帆')
  await see('申请复训')
  expect(sentTo('activity/genPay')).toHaveLength(2)
})
