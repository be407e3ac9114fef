import { within } from '@testing-library/dom'
import { vi } from 'vitest'
import { nextCall } from '../support/presets'
import { see } from '../support/screen'

export const refuseOnce = (action: string, msg: string) => nextCall(action, { msg })

/** The queries of the list row that shows this text. */
export const rowOf = (text: string | RegExp) => vi.waitFor(async () => within((await see(text)).closest('article')!))
