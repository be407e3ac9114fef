// Measures the built app: runs every `tests/**/*.bench.mjs`, which takes a quiet machine twenty minutes, or with
// `npm run bench -- order` those whose path matches.
// Each exports a default function that gets `{ browser, address, report(what, figure, comparison?) }`.
import { readdirSync } from 'node:fs'
import { preview } from 'vite'
import { launch } from './chromium.mjs'

const filters = process.argv.slice(2)
const files = readdirSync('tests', { recursive: true, encoding: 'utf8' })
  .filter(file => file.endsWith('.bench.mjs') && (!filters.length || filters.some(part => file.includes(part))))
  .sort()
if (!files.length) throw new Error(`No bench file matches ${filters.join(', ')}`)

/** A Chinese character takes two columns of a terminal. */
const pad = (text, width) => text + ' '.repeat(Math.max(0, width - text.replaceAll(/\p{Script=Han}/gu, '..').length))
const printRow = (area, what, figure, comparison = '') =>
  console.log(`| ${pad(area, 10)} | ${pad(what, 62)} | ${pad(figure, 12)} | ${comparison}`)

const browser = await launch()
const server = await preview({ logLevel: 'error', preview: { host: '127.0.0.1', port: 0 } })
try {
  printRow('area', 'what', 'figure', 'compared with')
  printRow('---', '---', '---', '---')
  for (const file of files) {
    const report = (...cells) => printRow(file.split('/')[0], ...cells)
    try {
      const { default: measure } = await import(`../${file}`)
      await measure({ browser, address: server.resolvedUrls.local[0], report })
    } catch (error) {
      report(file, 'FAILED', error.message.split('\n')[0])
      process.exitCode = 1
    }
    // A phone that is left open would slow the next measurement.
    await Promise.all(browser.contexts().map(context => context.close()))
  }
} finally {
  await browser.close()
  await server.close()
}
process.exit()
