/*
 * Opens each listed page in WebKit at two font sizes and fails on broken pictures, overflow and
 * errors seen in the page. Tests take a phone from `idle` or start one, and put it back
 * afterwards, so later tests reuse it.
 */
import { mkdirSync, writeFileSync } from 'node:fs'
import { afterAll, describe, test } from 'vitest'
import { fetchListedPages, findBrokenPictures, findOverflow } from './inspect.mjs'
import { startSandbox } from './sandbox.ts'
import { openIphone, type Iphone } from './webkit.ts'

const { address, close } = await startSandbox()
const idle: Iphone[] = []
afterAll(async () => {
  for (const phone of idle) phone.close()
  await close()
})

async function inspect(phone: Iphone, page: string, font: number) {
  await phone.open(address, page, font)
  const problems = [
    ...(await phone.run(findBrokenPictures)).map(url => `picture doesn't load: ${url}`),
    ...(await phone.run(findOverflow)),
    ...(await phone.run(() => window.seenErrors)),
  ]
  if (problems.length) {
    mkdirSync('.cache/failed', { recursive: true })
    writeFileSync(`.cache/failed/${page.replaceAll('/', '.')} ${font}.png`, await phone.photograph())
  }
  return problems
}

// Titles start with the sample's folder: `npm run test:browser -- webkit -t '^order'` runs one area.
for (const { name, folder } of await fetchListedPages(address))
  describe.concurrent(folder, () => {
    for (const font of [100, 130])
      test(`${name} loads whole on an iPhone with the font at ${font} %`, async ({ expect }) => {
        // `pop` removes the phone from the list, so two concurrent tests can't drive the same one.
        const phone = idle.pop() ?? (await openIphone())
        const problems = await inspect(phone, name, font).catch(error => {
          phone.close() // stuck: the next test gets another
          throw error
        })
        // Returned before the assertion: a page with problems doesn't spoil the phone, and a
        // failed `expect` would otherwise keep it from being reused or closed at the end.
        idle.push(phone)
        expect(problems).toEqual([])
      })
  })
