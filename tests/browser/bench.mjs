// Measures the built app: runs every `tests/**/*.bench.mjs`, or with `npm run bench -- order` those whose path matches.
// Each exports a default function that gets `{ browser, address, report(what, figure, comparison?) }`.
import { readdirSync } from 'node:fs'
import { preview } from 'vite'
import { launch } from './chromium.mjs'

const filters = process.argv.slice(2)
const files = readdirSync('tests', { recursive: true, encoding: 'utf8' })
  .filter(file => file.endsWith('.bench.mjs') && (!filters.length || filters.some(part => file.includes(part))))
  .sort()
if (!files.length) throw new Error(`No bench file matches ${filters.join(', ')}`)

const report = (what, figure, comparison = '') => console.log(`  ${what.padEnd(54)}${figure.padEnd(12)}${comparison}`)
const browser = await launch()
const server = await preview({ logLevel: 'error', preview: { host: '127.0.0.1', port: 0 } })
try {
  for (const file of files) {
    console.log(file)
    const { default: measure } = await import(`../${file}`)
    await measure({ browser, address: server.resolvedUrls.local[0], report })
  }
} finally {
  await browser.close()
  await server.close()
}
process.exit()
