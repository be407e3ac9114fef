import { vi } from 'vitest'

/** Replaces the `data` of the next reply to `action`. */
export function changeReplyOnce<Data>(action: string, change: (data: Data) => unknown) {
  const send = fetch
  vi.stubGlobal('fetch', async (input: string | URL, init?: RequestInit) => {
    if (!String(input).includes(action)) return send(input, init)
    vi.stubGlobal('fetch', send)
    const reply = await (await send(input, init)).json()
    return Response.json({ ...reply, data: change(reply.data) })
  })
}

/** Many hosts write every number but the reply's `code` as a text. */
export const numbersAsTexts = (data: unknown): unknown =>
  JSON.parse(
    JSON.stringify(data, (name, value) => (typeof value === 'number' && name !== 'code' ? String(value) : value)),
  )

/** Many write an empty list as null, except where it is all that they send. */
export const emptyListsAsNull = (data: unknown): unknown =>
  JSON.parse(
    JSON.stringify(data, (name, value) => (Array.isArray(value) && !value.length && name !== 'data' ? null : value)),
  )
