import { within } from '@testing-library/dom'
import { expect, vi } from 'vitest'
import { presets } from '../../sandbox'
import { see } from '../support/screen'

export const refuseOnce = (action: string, msg: string) =>
  presets.add({ action, does: 'code', code: 0, msg, ms: 0, times: 1 })
/** The host acts on the next call, but no usable reply comes. */
export const loseReply = (action: string) => presets.add({ action, does: 'http502', code: 0, msg: '', ms: 0, times: 1 })

export const at = (hash: string) => vi.waitFor(() => expect(location.hash).toBe(hash))

/** The queries of the list row that shows this text. */
export const rowOf = (text: string | RegExp) => vi.waitFor(async () => within((await see(text)).closest('article')!))
