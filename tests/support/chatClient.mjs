import WebSocket from 'ws'

/**
 * Another person's phone, without a screen, on the chat service of a running sandbox.
 * @param {string} origin
 * @param {string} account
 */
export async function connectChat(origin, account) {
  const { token } = await (await fetch(`${origin}/sandbox/login?account=${account}`)).json()
  const { data: home } = await (await fetch(`${origin}/api/im/home`, { method: 'POST', headers: { token } })).json()
  const socket = new WebSocket(`${origin.replace('http', 'ws')}/im`)
  const waiting = new Map()
  socket.on('message', text => {
    const { id, data } = JSON.parse(String(text))
    waiting.get(id)?.(data)
    waiting.delete(id)
  })
  /** @type {(call: string, data: object) => Promise<unknown>} */
  const ask = (call, data) =>
    new Promise(done => {
      const id = crypto.randomUUID()
      waiting.set(id, done)
      socket.send(JSON.stringify({ id, call, data }))
    })
  await new Promise(done => socket.once('open', done))
  await ask('login', { userID: home.account, userSig: home.user_sig })
  return {
    /** @type {(to: string, text: string, conversationType?: 'C2C' | 'GROUP') => Promise<unknown>} */
    write: (to, text, conversationType = 'C2C') =>
      ask('sendMessage', {
        ID: crypto.randomUUID(),
        to,
        conversationType,
        type: 'TIMTextElem',
        payload: { text },
      }),
    close: () => socket.close(),
  }
}
