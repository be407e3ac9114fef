// Drives a page in Chromium and takes screenshots. Start the app first: `npm run dev -- --port 5173`.
//   npm run look -- '#/pages/order/order_list' as:13800000001 wait:500 shot:/tmp/a.png tap:待付款 shot:/tmp/b.png back
// Steps: as:ACCOUNT port:N (both first) · shot:FILE · tap:TEXT · click:CSS · at:X,Y · type:HINT=TEXT · scroll:PX · wait:MS · back · text · storage:KEY=JSON
//   next:ACTION=ANSWER (what the sandbox does with the next call, in its panel's words: 'next:order/orderPay=Acts, then 502')
//   npm run look -- sheet order [small] [port:N]
// makes contact sheets of an area, a folder ("mall/search") or the routes that contain a word. `small`: 320 × 568, font 130 %.
import { launch, openPhone, seen } from './chromium.mjs'
import { writeSheets } from './sheet.mjs'

const [hash, ...steps] = process.argv.slice(2)
const option = name => steps.find(step => step.startsWith(`${name}:`))?.slice(name.length + 1)
const address = `http://127.0.0.1:${option('port') ?? 5173}`

async function runSteps(browser) {
  const page = await openPhone(browser, address, { as: option('as'), hash })
  page.on(
    'console',
    message => ['error', 'warning'].includes(message.type()) && console.log(`[${message.type()}] ${message.text()}`),
  )
  page.on('pageerror', error => console.log(`[page error] ${error.message}`))
  await page.waitForTimeout(800)
  const stepHandlers = {
    as() {},
    port() {},
    shot: path => page.screenshot({ path }),
    tap: text => seen(page, text).tap(),
    click: css => page.locator(css).filter({ visible: true }).last().tap(),
    at: place => page.touchscreen.tap(...place.split(',').map(Number)),
    type: words =>
      page
        .getByPlaceholder(words.split('=')[0])
        .filter({ visible: true })
        .last()
        .fill(words.split('=').slice(1).join('=')),
    scroll: px =>
      page.evaluate(
        by => [...document.querySelectorAll('.page:not(.under) .scroll')].at(-1).scrollBy(0, by),
        Number(px),
      ),
    wait: ms => page.waitForTimeout(Number(ms)),
    back: () => page.goBack(),
    text: async () => console.log(await page.locator('.page:not(.under)').last().innerText()),
    async next(pair) {
      const [action, outcome] = pair.split('=')
      const body = new URLSearchParams({ action, outcome })
      const reply = await fetch(`${address}/sandbox/do/preset`, { method: 'POST', body })
      if (!reply.ok) throw new Error(await reply.text())
    },
    storage: pair =>
      page.evaluate(
        ([key, value]) => localStorage.setItem(key, value),
        [pair.split('=')[0], pair.split('=').slice(1).join('=')],
      ),
  }
  for (const step of steps) {
    const [, name, what] = /^(\w+):?(.*)$/s.exec(step)
    if (!stepHandlers[name]) throw new Error(`No step is called "${name}"`)
    await stepHandlers[name](what)
    if (['tap', 'click', 'at', 'back', 'scroll'].includes(name)) await page.waitForTimeout(500)
  }
}

const browser = await launch()
try {
  if (hash === 'sheet') await writeSheets(browser, address, steps[0], { small: steps.includes('small') })
  else await runSteps(browser)
} finally {
  await browser.close()
}
