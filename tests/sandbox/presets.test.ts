import { beforeEach, expect, test } from 'vitest'
import { app, resetState } from '../../sandbox'

beforeEach(resetState)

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

const listedRequests = async () => {
  const reply = await app.request('http://sandbox/sandbox/parts')
  const list = document.createElement('div')
  list.innerHTML = (await reply.json()).log
  return [...list.querySelectorAll('summary')].map(row => row.textContent!.replace(/\s+/g, ' '))
}

test('the request log shows what the phone got, and a live does not push the rest out of it', async () => {
  await set('index/config', 'Acts, then 502')
  await app.request('http://sandbox/api/index/config', { method: 'POST' })
  for (let i = 0; i < 600; i++) await app.request('http://sandbox/api/index/index', { method: 'POST' })
  const rows = await listedRequests()
  expect(rows.at(-1)).toMatch(/index\/config.*HTTP 502/)
  expect(rows).toHaveLength(11)
})
