import { expect, test } from 'vitest'
import WebSocket from 'ws'
import { openPhone } from './phone.ts'

/** Another person's phone, without a screen: sends one text. */
async function write(address: string, account: string, to: string, text: string) {
  const { token } = await (await fetch(`${address}/sandbox/login?account=${account}`)).json()
  const home = await (await fetch(`${address}/api/im/home`, { method: 'POST', headers: { token } })).json()
  const line = new WebSocket(`${address.replace('http', 'ws')}/im`)
  const ask = (call: string, data: object) =>
    new Promise<unknown>(done => {
      line.once('message', frame => done(JSON.parse(String(frame)).data))
      line.send(JSON.stringify({ id: call, call, data }))
    })
  await new Promise(done => line.once('open', done))
  await ask('login', { userID: home.data.account, userSig: home.data.user_sig })
  const element = { type: 'TIMTextElem', payload: { text }, cloudCustomData: '', atUserList: [] }
  await ask('sendMessage', { ID: crypto.randomUUID(), to, conversationType: 'C2C', ...element })
  line.close()
}

test('a message reaches the built app over its own line and raises the badge of the chat tab', async () => {
  const { page } = await openPhone('#/pages/tabBar/user', { as: '13800000001' })
  const badge = page.locator('nav:visible button').nth(2).locator('.badge')
  await badge.waitFor()
  const before = Number(await badge.textContent())
  await write(new URL(page.url()).origin, '13800000002', 'users_1', '晚上一起吃饭吗')
  await expect.poll(() => badge.textContent()).toBe(String(before + 1))
})
