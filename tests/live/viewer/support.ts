import { vi } from 'vitest'
import { connectedViewers } from '../../../sandbox/areas/live/audience'
import { sendLine, sendSignal } from '../../../sandbox/areas/live/lines'
import { anchorOf, runningLive } from '../../../sandbox/areas/live/rooms'
import { openApp, settle, shopper } from '../../support/app'

export const stranger = { id: 1711 }

/** Opens a room as user 1 and waits until it has joined. The clock is fake and runs; `skip` moves it on. */
export async function openRoom(
  liveId = 2701,
  { query = '', ...options }: Parameters<typeof openApp>[1] & { query?: string } = {},
) {
  vi.useFakeTimers({
    shouldAdvanceTime: true,
    toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date', 'performance'],
  })
  const app = await openApp(`#/pages/Live/play?liveId=${liveId}${query}`, { as: shopper, ...options })
  const live = runningLive(liveId)!
  const anchor = anchorOf(live)
  await app.see(anchor.nickname)
  await vi.waitFor(() => connectedViewers(live)[0]!.length)
  /** Lets what was just sent arrive, and then this much time pass. */
  async function skip(ms = 0) {
    await vi.advanceTimersByTimeAsync(150)
    await settle()
    await vi.advanceTimersByTimeAsync(ms)
    await settle()
  }
  await skip(1000)
  return {
    ...app,
    live,
    skip,
    line: (kind: string, value: string | number | object = kind, from: { id: number } = anchor) =>
      sendLine(live, from, kind, value),
    moderate: (flag: number, { rid = liveId, from = anchor as { id: number } } = {}) =>
      sendSignal(from, { id: 1 }, 'outroom', { flag, rid }),
  }
}

export const isInRoom = () => location.hash.startsWith('#/pages/Live/play')

/** Opens a page over the room, as a tap elsewhere would. */
export const openOver = async (address: string) => (await import('@/kit/pages')).openAddress(address)
