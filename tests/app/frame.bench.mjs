// Start, navigation and memory, beside an empty Vue page with one Vant button.
import { mkdirSync, writeFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import { build, preview } from 'vite'
import vue from '@vitejs/plugin-vue'
import { median, rounds, slowPage, timeTap } from '../support/bench.mjs'

/** The baseline for all figures. */
async function emptyPage() {
  const root = '.cache/empty'
  mkdirSync(root, { recursive: true })
  writeFileSync(
    `${root}/index.html`,
    '<!doctype html><meta name="viewport" content="width=device-width"><div id="app"></div><script type="module" src="./main.js"></script>',
  )
  writeFileSync(
    `${root}/main.js`,
    `import { createApp } from 'vue'; import App from './App.vue'; import 'vant/es/button/style/index'; createApp(App).mount('#app')`,
  )
  writeFileSync(
    `${root}/App.vue`,
    `<script setup>import { ref } from 'vue'; import { Button } from 'vant/es/button'; const open = ref(false)</script>
     <template><Button id="open" @click="open = true">打开</Button><section v-if="open" id="opened">页面</section></template>`,
  )
  await build({
    root,
    configFile: false,
    logLevel: 'error',
    plugins: [vue()],
    build: { outDir: 'dist', emptyOutDir: true },
  })
  return preview({ root, configFile: false, logLevel: 'error', preview: { host: '127.0.0.1', port: 0 } })
}

/** Time to the first content, and the zipped size of the scripts and styles that came before it. */
async function start(browser, address, content) {
  const { page, close } = await slowPage(browser)
  await page.addInitScript(content => {
    const look = () =>
      document.querySelector(content)
        ? requestAnimationFrame(() => (window.contentAt = performance.now()))
        : requestAnimationFrame(look)
    look()
  }, content)
  await page.goto(address)
  await page.waitForFunction(() => window.contentAt)
  const { at, paint, before } = await page.evaluate(() => ({
    at: window.contentAt,
    paint: performance.getEntriesByName('first-contentful-paint')[0].startTime,
    before: performance
      .getEntriesByType('resource')
      .filter(file => file.responseEnd < window.contentAt)
      .map(file => file.name),
  }))
  await close()
  let bytes = 0
  for (const url of before.filter(url => /\.(js|css)$/.test(url)))
    bytes += gzipSync(await (await fetch(url)).arrayBuffer()).length
  return { at, paint, kb: bytes / 1024 }
}

export default async ({ browser, address: appAt, report }) => {
  const empty = await emptyPage()
  const [emptyAt] = empty.resolvedUrls.local
  const other = '[data-route="pages/private/private"]:not(.under)'

  const starts = { app: [], empty: [] }
  const taps = { app: [], empty: [] }
  for (let i = 0; i < rounds; i++) {
    starts.app.push(await start(browser, appAt, 'button.goods-card'))
    starts.empty.push(await start(browser, emptyAt, '#open'))
    for (const [name, address, ready, tap, opened] of [
      ['app', appAt, '.page', '#/pages/private/private', other],
      ['empty', emptyAt, '#open', '#open', '#opened'],
    ]) {
      const { page, close } = await slowPage(browser)
      await page.goto(address)
      await page.waitForSelector(ready)
      await page.waitForTimeout(1500)
      taps[name].push(await timeTap(page, tap, opened))
      await close()
    }
  }
  const of = (list, field) => median(list.map(one => one[field]))
  report(
    'scripts and styles before the first content, zipped',
    `${of(starts.app, 'kb').toFixed(0)} KB`,
    `${of(starts.empty, 'kb').toFixed(0)} KB`,
  )
  report('first paint', `${of(starts.app, 'paint').toFixed(0)} ms`, `${of(starts.empty, 'paint').toFixed(0)} ms`)
  report(
    'first goods on the home tab',
    `${of(starts.app, 'at').toFixed(0)} ms`,
    `${of(starts.empty, 'at').toFixed(0)} ms`,
  )
  report('tap to next page', `${median(taps.app).toFixed(0)} ms`, `${median(taps.empty).toFixed(0)} ms`)

  const { page, client, close } = await slowPage(browser)
  await page.goto(appAt)
  await page.waitForSelector('.page')
  await page.waitForTimeout(2000)
  const heap = async () => {
    for (let i = 0; i < 3; i++) await client.send('HeapProfiler.collectGarbage')
    return (await client.send('Runtime.getHeapUsage')).usedSize / 2 ** 20
  }
  const visit = async times => {
    for (let i = 0; i < times; i++) {
      await timeTap(page, `#/pages/private/private?${i}`, `${other}[data-page]`)
      await page.waitForTimeout(30)
    }
    await page.evaluate(steps => history.go(-steps), times)
    await page.waitForTimeout(1000)
  }
  await visit(2)
  const before = await heap()
  for (let i = 0; i < 2; i++) await visit(25) // a browser keeps about fifty entries
  report(
    'heap after fifty pages and the way back',
    `${(await heap()).toFixed(1)} MB`,
    `before: ${before.toFixed(1)} MB`,
  )
  await close()

  await empty.close()
}
