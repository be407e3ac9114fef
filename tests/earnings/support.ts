import { onTestFinished, vi } from 'vitest'
import { openApp } from '../support/app'

/** Opens a page for the partner who has a company, shares and stock, at noon on 5 March 2026. */
export function openAsPartner(address: string, prepare?: () => unknown) {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 5, 12), shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  return openApp(`#/pages/${address}`, { as: '13800000003', prepare })
}

/** Changes the `data` of every further reply to an action. Call it after `openApp`. */
export function editReplies<Data>(action: string, edit: (data: Data) => unknown) {
  const send = fetch
  vi.stubGlobal('fetch', async (url: URL, init: RequestInit) => {
    const reply = await send(url, init)
    if (!String(url).endsWith(action)) return reply
    const envelope = await reply.json()
    edit(envelope.data)
    return Response.json(envelope)
  })
}
