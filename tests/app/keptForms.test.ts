import { expect, test, vi } from 'vitest'
import { openApp, restartApp, settle } from '../support/app'
import { leaveApp, valueIn } from '../support/steps'

test.each([
  ['a new pupil', 'college/register', '学员姓名'],
  ['a new address', 'template/address/add_address', '请填写收货人姓名'],
  ['a new activity', 'spread/add', '请输入活动名称'],
  ['a changed activity', 'spread/edit?id=3&status=0', '请输入活动名称'],
  ['an evaluation', 'spread/appraise?id=22', '请输入岗位'],
  ['a copied form', 'form/formCopy?id=1', '请输入活动标题'],
  ['a partner’s application', 'tools/partner/apply?type=goods', '请输入收件人姓名'],
])('%s outlasts the end of the app', async (_, page, hint) => {
  const { type } = await openApp(`#/pages/${page}`, { as: '13800000001' })
  await type(hint, '小满')
  await restartApp()
  await vi.waitFor(() => expect(valueIn(hint)).toBe('小满'))
})

test('a form that comes back takes its own text, not that of another one at its address', async () => {
  const hint = '请输入活动名称'
  const { type } = await openApp('#/pages/spread/add', { as: '13800000001' })
  await type(hint, '旧活动')
  await settle()
  await (await import('@/kit/pages')).openPage('pages/spread/add')
  await type(hint, '新活动')
  await settle()
  await restartApp(undefined, { keepsHistory: true })
  await vi.waitFor(() => expect(valueIn(hint)).toBe('新活动'))
})

test('a form that was sent is not offered again', async () => {
  const hint = '请详细描述你的问题和意见(可附带链接)'
  const { type, tap, see } = await openApp('#/pages/feedback/feedback?cid=1&cate_id=1&id=1', { as: '13800000001' })
  await type(hint, '地图打不开了')
  await vi.waitFor(() => expect(localStorage.keptForms).toContain('地图打不开了'))
  await tap('提交')
  await see(/^非常感谢/)
  const returnToApp = leaveApp()
  await settle()
  returnToApp()
  await settle()
  await restartApp()
  await vi.waitFor(() => expect(valueIn(hint)).toBe(''))
})

test('a pupil’s ID number and code are not kept', async () => {
  const { type } = await openApp('#/pages/college/register', { as: '13800000001' })
  await type('学员姓名', '小满')
  await type('学员身份证号', '532901199204180018')
  await type('验证码', '4711')
  await type('紧急联系人姓名', '外婆')
  await vi.waitFor(() => expect(localStorage.keptForms).toContain('外婆'))
  expect(localStorage.keptForms).not.toMatch(/532901199204180018|4711/)
})
