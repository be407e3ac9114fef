import { expect, test } from 'vitest'
import { openApp, settle, shopper } from '../support/app'
import { holdReply } from '../support/holdReply'

test('a question that follows a late reply waits for the page that had asked', async () => {
  const app = await openApp('#/pages/template/set/font', { as: shopper })
  await settle()
  const [{ openPage }, { request }, { modal }] = await Promise.all([
    import('@/kit/pages'),
    import('@/config/request'),
    import('@/kit/dialogs'),
  ])
  const reply = holdReply('User/index')
  const answer = request('User/index').then(() => modal('要继续吗？'))
  await reply.handled
  await openPage('pages/template/set/set')
  await reply.deliver()
  await settle()
  await app.gone('要继续吗？')
  app.back()
  await app.tap('确定')
  expect(await answer).toBe(true)
})
