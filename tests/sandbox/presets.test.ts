import { expect, test } from 'vitest'
import { app } from '../../sandbox'

const set = async (action: string, outcome: string) => {
  const body = new URLSearchParams({ action, outcome })
  return (await app.request('http://sandbox/sandbox/do/preset', { method: 'POST', body })).text()
}

test('the next answer of a back-office action can be set by the name in the log; a typing error is told', async () => {
  expect(await set('business/shop/hme', 'Done, but HTTP 500')).toBe('The sandbox has no action "shop/hme"')
  expect(await set('business/shop/home', 'HTTP 500')).toMatch(/^No answer is called "HTTP 500"/)
  expect(await set('business/shop/home', 'Done, but HTTP 500')).toBe('')
  const answers = [1, 2].map(() => app.request('http://sandbox/business/shop/home', { method: 'POST' }))
  expect((await Promise.all(answers)).map(({ status }) => status).toSorted()).toEqual([200, 500])
})
