/*
 * Opens each listed page of one sandbox on a small screen, one test per page, and fails with the
 * problems that the inspection returns. The tests run side by side and share the sandbox and the
 * browser.
 */
import { afterAll, describe, inject, test } from 'vitest'
import { connect } from './chromium.mjs'
import { fetchListedPages, inspectPage } from './inspect.mjs'
import { startSandbox } from './sandbox.ts'

const { address, close } = await startSandbox()
afterAll(close)
const browser = await connect(inject('browser'))

// Titles start with the sample's folder: `npm run test:browser -- sweep -t '^order'` runs one area.
for (const listed of await fetchListedPages(address))
  describe.concurrent(listed.folder, () => {
    test(`${listed.name} loads whole and fits a screen of 320 × 568`, async ({ expect }) => {
      const { page, problems } = await inspectPage(browser, address, listed, { width: 320, height: 568 })
      if (problems.length) await page.screenshot({ path: `.cache/failed/${listed.name.replaceAll('/', '.')}.png` })
      // The screenshot has to come first, because closing the context closes its page too.
      await page.context().close()
      expect(problems).toEqual([])
    })
  })
