import { expect, vi } from 'vitest'
import { cdn } from '../../../sandbox/services/chat/accounts'
import { seedChats } from '../../../sandbox/services/chat/seed'
import { openApp, shopper } from '../../support/app'
import { longPress } from '../../support/longPress'
import { location } from '../conversation/support'

type Options = NonNullable<Parameters<typeof openApp>[1]>

/** Opens a page as user 1 unless `as` says otherwise. The chat service is seeded before `prepare` runs. */
export async function openChatPage(address: string, { prepare, ...options }: Options = {}) {
  const app = await openApp(`#/pages/${address}`, {
    as: shopper,
    ...options,
    prepare() {
      cdn().origin = window.location.origin
      seedChats()
      prepare?.()
    },
  })
  return {
    ...app,
    at: (expected: string) => vi.waitFor(() => expect(location()).toBe(`#/pages/${expected}`)),
    /** Chooses an entry of the menu that a long press on the text opens. */
    async choose(text: string | RegExp, entry: string, role = 'menuitem') {
      await longPress(await app.see(text))
      await app.press(entry, role)
    },
  }
}
