import { vi } from 'vitest'
import { liveOf } from '../../../sandbox/areas/live/link/links'
import { groupOf } from '../../../sandbox/areas/live/rooms'
import { people } from '../../../sandbox/core/people'
import { accountOf } from '../../../sandbox/services/chat'
import { accountStateOf, groups } from '../../../sandbox/services/chat/store'
import { openApp, settle } from '../../support/app'
import { pushers } from '../../support/live'

export const person = (id: number) => people.get(id)!
export const pusher = () => pushers().at(-1)!
export const released = { url: '', camera: '', screen: false, music: '' }

/** The fields of the signals of one kind that went from one user to another. */
export const signals = (kind: string, fromId: number, toId: number): Record<string, unknown>[] =>
  (
    accountStateOf(accountOf({ id: toId })).participants.get(`C2C${accountOf({ id: fromId })}`)?.chat.messages ?? []
  ).flatMap(({ from, element }) =>
    from === accountOf({ id: fromId }) && element.type === 'TIMCustomElem' && element.payload.data === kind
      ? JSON.parse(element.payload.extension || JSON.stringify({ text: element.payload.description }))
      : [],
  )

type Options = Parameters<typeof openApp>[1]

/** Opens an anchor's page as user 4. The clock is fake and runs; `skip` moves it on. */
export async function openAnchorPage(page: 'index' | 'screenPush' = 'index', options: Options = {}) {
  vi.useFakeTimers({
    shouldAdvanceTime: true,
    toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date', 'performance'],
  })
  const app = await openApp(`#/pages/Live/${page}`, { as: '13800000004', ...options })
  /** Lets what was just sent arrive, and then this much time pass. */
  async function skip(ms = 0) {
    for (const step of [150, ms]) {
      await vi.advanceTimersByTimeAsync(step)
      await settle()
    }
  }
  async function more(entry: string) {
    await app.press('更多')
    await app.tap(entry)
  }
  return { ...app, skip, more }
}

/** As `openAnchorPage`, and waits until the live runs and its room is joined. */
export async function goLive(page: 'index' | 'screenPush' = 'index', options: Options = {}) {
  const app = await openAnchorPage(page, options)
  if (page === 'index') {
    await app.see('阿岚请你喝杯茶')
    await app.tap('开始直播')
  }
  await app.see('分享')
  const live = liveOf({ id: 4 })!
  const chat = groups().get(groupOf(live))!
  /** The values of the lines of one kind that the room has got. */
  const lines = (kind: string) =>
    chat.messages.flatMap(({ element }) =>
      element.type === 'TIMCustomElem' && element.payload.data === kind ? element.payload.description : [],
    )
  await vi.waitFor(() => lines('count')[0]!.length)
  return { ...app, live, anchor: person(4), lines, field: () => JSON.parse(chat.group!.fields.get('lianmai')!) }
}
