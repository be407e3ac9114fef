import { fireEvent, screen } from '@testing-library/dom'
import { expect, onTestFinished, test, vi } from 'vitest'
import { applications } from '../../../sandbox/areas/partner/applications/table'
import { authKey } from '../../../sandbox/areas/partner/contracts/contracts'
import { isAt } from '../../support/address'
import { openApp, pause, settle, shopper } from '../../support/app'
import { keepLocalFiles } from '../../support/localFiles'
import { refuseOnce } from '../../support/presets'

type App = Awaited<ReturnType<typeof openApp>>

/** There is no canvas here: the pad's "picture" is the number of its strokes. The browser test looks at real ones. */
async function openFields(query: string) {
  vi.doMock('@/areas/partner/contracts/strokes', () => ({
    drawStroke() {},
    drawSheet() {},
    uprightPicture: async (_: unknown, strokes: unknown[]) => new Blob([`${strokes.length}`], { type: 'image/png' }),
  }))
  onTestFinished(() => void vi.doUnmock('@/areas/partner/contracts/strokes'))
  const app = await openApp(`#/pages/tools/contract/signList?key=${authKey}&${query}`, { as: shopper })
  app.answers.openDocument = 'opened'
  keepLocalFiles()
  return app
}
const pictureOf = (strokes: number) => `data:image/png;base64,${btoa(`${strokes}`)}`

/** One touch that moves by `distance`. */
function touch(distance: number) {
  const pad = screen.getByLabelText('手写板')
  fireEvent.pointerDown(pad, { pointerId: 1, clientX: 20, clientY: 20 })
  fireEvent.pointerMove(pad, { pointerId: 1, clientX: 20, clientY: 20 + distance })
  fireEvent.pointerUp(pad, { pointerId: 1 })
}
async function write(app: App, field: string, strokes = 1) {
  await app.press(field)
  await app.see('清除')
  for (let stroke = 0; stroke < strokes; stroke++) touch(30)
  await app.tap('确认')
  await app.tap('确定')
  await app.see('下一步')
  await vi.waitFor(() => expect(screen.queryByLabelText('手写板')).toBeNull())
  await settle()
}

test('taps alone and a cleared pad are no writing; writing that ends with a dot is', async () => {
  const app = await openFields('id=33')
  await app.press('乙方签名')
  await app.see('请确认手写内容是“本人姓名”')
  touch(0)
  await app.tap('确认')
  await app.see('请签署内容')
  touch(30)
  await app.tap('清除')
  await app.tap('确认')
  await settle()
  await app.gone('提示')
  touch(30)
  touch(0)
  await app.tap('确认')
  await app.see('提示')
})

test('a back press on the long pad asks before the sentence is lost', async () => {
  const app = await openFields('id=33')
  await app.press('抄写承诺')
  await app.see('清除')
  touch(30)
  app.back()
  await app.see('填写的内容不会保留，要离开吗？')
  await app.tap('离开')
  await app.see('下一步')
})

test('each picture lands on the field that opened the pad, and all go out in the list’s order', async () => {
  const app = await openFields('id=33&sid=3&source=comp')
  await app.press('乙方签名')
  await app.see('清除')
  app.back()
  await write(app, '签署日期', 3)
  await write(app, '抄写承诺', 2)
  await app.tap('下一步')
  await app.see('请签署')
  await write(app, '乙方签名', 4)
  await write(app, '乙方签名', 1)
  await app.tap('下一步')
  await isAt('#/pages/tabBar/index')
  const sign_content = JSON.stringify({ w_name: pictureOf(1), w_promise: pictureOf(2), w_date: pictureOf(3) })
  expect(app.sentTo('contract/fillSubmit')).toEqual([
    { id: '33', auth_key: authKey, share_user_id: '3', ts: '', fill_id: '', sign_content, type: '' },
  ])
})

test('a partner’s signing is reported to his application, again if need be, but submitted once', async () => {
  const app = await openFields('id=30&aid=3&source=partner')
  await write(app, '乙方签名')
  refuseOnce('partner_apply/contractFill', '请稍后再试')
  await app.tap('下一步')
  await app.see('请稍后再试')
  await pause()
  await app.tap('下一步')
  await vi.waitFor(() => expect(applications.get(3)!.status).toBe(4))
  await app.gone('下一步')
  expect(app.sentTo('contract/fillSubmit')).toMatchObject([{ type: '2' }])
})
