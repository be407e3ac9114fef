import { beforeEach, expect, test } from 'vitest'
import { app, people, receive, resetState } from '../../sandbox'
import { notices } from '../../sandbox/areas/chat/notices/table'
import { scannableCodes } from '../../sandbox/services/phone/cards'

beforeEach(resetState)

test('what is pushed to a phone belongs to the user whom the panel has logged in there', async () => {
  people.get(2)!.pushId = 'push-1'
  await app.request('http://sandbox/sandbox/open?account=13800000001')
  const pushed: any[] = []
  receive({ path: '/phone', send: frame => void pushed.push(frame) }, JSON.stringify({ phone: '1' }))
  const body = new URLSearchParams({ id: '1', title: '到账', content: '59.90元' })
  await app.request('http://sandbox/sandbox/do/push', { method: 'POST', body })
  const { id } = JSON.parse(pushed[0].push.content).params
  expect(notices.get(id)).toMatchObject({ user: 1, title: '到账' })
})

const post = async (path: string, fields: object) =>
  (await app.request(`http://sandbox/sandbox/phone/${path}`, { method: 'POST', body: JSON.stringify(fields) })).json()

test('the scanner reads a code that its card offers, even if the newer ones have replaced it meanwhile', async () => {
  const codes = [{ label: 'Code 1', text: () => 'first' }]
  scannableCodes.set('test', () => codes)
  const { card } = await post('ask', { phone: '1', kind: 'scan', fields: {} })
  codes[0] = { label: 'Code 2', text: () => 'second' }
  expect(await post('answer', { id: card.id, label: 'Code 1', typed: '' })).toEqual({ answer: 'first' })
})
