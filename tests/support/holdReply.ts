import { vi } from 'vitest'

/** The host handles the next call to `action` at once, but the reply reaches the app only at `deliver()`. */
export function holdReply(action: string) {
  const send = fetch
  let release!: () => void
  const released = new Promise<void>(done => (release = done))
  const handled = new Promise<void>(done => {
    vi.stubGlobal('fetch', async (url: URL, init: RequestInit) => {
      if (!String(url).split('?')[0]!.endsWith(action)) return send(url, init)
      vi.stubGlobal('fetch', send)
      const reply = await send(url, init)
      const text = await reply.text()
      done()
      await released
      return { status: reply.status, text: async () => text }
    })
  })
  return {
    handled,
    /** Settles when the app has read the reply, which takes only microtasks. */
    async deliver() {
      await handled
      release()
      await new Promise(done => setTimeout(done))
    },
  }
}
