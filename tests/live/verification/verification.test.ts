/*
 * Drives the pages for the anchor's identity check and for an appeal through the app, and compares
 * what the user reads with what the sandbox received. The verification goes out in two requests,
 * step 2 with the form and step 3 with the face, and the phone's face check lies between them.
 * fillForm must set the answer of that check before the button is tapped.
 */
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { roomOf } from '../../../sandbox/areas/live/rooms'
import { log } from '../../../sandbox/core/log'
import { isAt } from '../../support/address'
import { openApp, pause, settle } from '../../support/app'
import { loseReply, nextCall } from '../../support/presets'

const idcard = '53290119800101001X'
const faces = { a: 'Zmlyc3Q=', b: 'c2Vjb25k' }

async function fillForm(face: unknown) {
  const app = await openApp('#/pages/Live/AnchorAuthentication', { as: '13800000005' })
  app.answers.faceCheck = face
  await app.type('请填写身份证上的姓名', '陈守业')
  await app.type('请填写身份证号码', idcard)
  // The button must stay disabled until the box is ticked, even with both fields filled.
  expect((await app.see('下一步')).hasAttribute('disabled')).toBe(true)
  await app.tap('请勾选')
  return app
}

test('the first face completes the verification, and the number is in no address, text or log', async () => {
  const app = await fillForm({ FaceStatusEnum: '"OK"', base64ImageMap: faces })
  await app.tap('下一步')
  await isAt('Live/AuthenticationSussess')
  await app.see('532************01X')
  // The first request is step 2 and is skipped here. Of the two pictures only the first is sent.
  expect(app.sentTo('live_new/auth').slice(1)).toEqual([{ step: '3', id_card_image: faces.a }])
  expect(roomOf({ id: 5 }).isVerified).toBe(true)
  expect(JSON.stringify([log(), history.state, { ...localStorage }])).not.toMatch(new RegExp(`${idcard}|${faces.a}`))
})

// The status counts only with the quotes inside the string, as '"OK"'. In all three rows step 2
// has gone out, but step 3 must not follow.
test.each([
  ['a status without its quotes', { FaceStatusEnum: 'OK', base64ImageMap: faces }],
  ['a check that was left', undefined],
  ['a phone without the check', () => Promise.reject(new Error('no shell'))],
])('%s sends no face', async (_, face) => {
  const app = await fillForm(face)
  await app.tap('下一步')
  await settle()
  expect(app.sentTo('live_new/auth').map(({ step }) => step)).toEqual(['2'])
})

test.each([
  [{ msg: '姓名与号码不符' }, '姓名与号码不符'],
  [{ does: 'http502' }, '发生未知错误'],
] as const)('step 2 with %o shows "%s" and starts no face check', async (outcome, text) => {
  const app = await fillForm(undefined)
  // The outcome is spread last, so the first row replaces the message. The second row keeps it,
  // but after a 502 the general error must be shown instead.
  nextCall('live_new/auth', { msg: '操作失败', ...outcome })
  await app.tap('下一步')
  await app.see(text)
  expect(app.asked.map(({ kind }) => kind)).not.toContain('faceCheck')
})

test('an appeal is filed once and goes back one page', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] })
  // This page is opened first so that there is one to go back to.
  const app = await openApp('#/pages/Live/liveBooking', { as: '13800000008' })
  await app.see('古树春茶新品首发')
  await (await import('@/kit/pages')).openPage('pages/Live/unblocking')
  await app.tap('提交申请')
  await app.see('已提交 三秒后自动退出')
  await pause()
  // A second tap while the notice is up must send nothing; the single request at the end proves
  // it.
  await user.click(await app.see('提交申请'))
  await vi.advanceTimersByTimeAsync(3000)
  await isAt('Live/liveBooking')
  expect(app.sentTo('live/applyNormal')).toEqual([{ content: '' }])
})

test('after a lost answer a second appeal needs a confirmation', async () => {
  const app = await openApp('#/pages/Live/unblocking', { as: '13800000004' })
  loseReply('live/applyNormal')
  await app.tap('提交申请')
  await app.see('网络异常，请检查网络')
  await app.tap('提交申请')
  await app.see('上次提交可能已经成功，仍要再次提交吗？')
  // The second tap has only raised the question, so there is still one request.
  expect(app.sentTo('live/applyNormal')).toHaveLength(1)
})
