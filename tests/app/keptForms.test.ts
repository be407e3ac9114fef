import { expect, test, vi } from 'vitest'
import { openApp, restartApp } from '../support/app'
import { valueIn } from '../support/steps'

test.each([
  ['a new pupil', 'college/register', '学员姓名'],
  ['a new address', 'template/address/add_address', '请填写收货人姓名'],
  ['a new activity', 'spread/add', '请输入活动名称'],
  ['a changed activity', 'spread/edit?id=3&status=0', '请输入活动名称'],
  ['an evaluation', 'spread/appraise?id=22', '请输入岗位'],
])('%s outlasts the end of the app', async (_, page, hint) => {
  const { type } = await openApp(`#/pages/${page}`, { as: '13800000001' })
  await type(hint, '小满')
  await restartApp()
  await vi.waitFor(() => expect(valueIn(hint)).toBe('小满'))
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
