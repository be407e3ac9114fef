import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { shown } from '@/kit/dialogs'
import { download } from '@/kit/shell/save'
import { share } from '@/kit/shell/share'

vi.mock('@/kit/shell/save')

const file = { path: 'blob:local/1', name: '明细.xlsx', size: 2, type: 'application/zip' }
const sheetThat = (errorName?: string) => ({
  canShare: () => true,
  share: vi.fn(async () => {
    if (errorName) throw Object.assign(new Error('Refused'), { name: errorName })
  }),
})

beforeEach(() => void vi.stubGlobal('fetch', async () => new Response('PK')))
afterEach(() => {
  vi.unstubAllGlobals()
  vi.clearAllMocks()
})

test.each([
  ['a sheet that takes it', sheetThat(), 0],
  ['a sheet that the user closes', sheetThat('AbortError'), 0],
  ['a sheet that refuses its type', sheetThat('NotAllowedError'), 1],
  ['no sheet', {}, 1],
])('a file is downloaded only where it could not be offered: %s', async (_, browser, downloads) => {
  vi.stubGlobal('navigator', browser)
  await share({ file })
  expect(download).toHaveBeenCalledTimes(downloads)
})

test('a file that came long after the tap waits for another one', async () => {
  const browser = { ...sheetThat(), userActivation: { isActive: false } }
  vi.stubGlobal('navigator', browser)
  const sharing = share({ file })
  await vi.waitFor(() => expect(shown.dialogs).toHaveLength(1))
  expect(browser.share).not.toHaveBeenCalled()
  shown.dialogs[0]!.settle('')
  await sharing
  expect(browser.share).toHaveBeenCalledWith({ files: [expect.objectContaining({ name: '明细.xlsx' })] })
})
