// Windows of WebKitGTK, which has the engine of iPhones. Playwright can't drive it, so this speaks WebDriver.
import { spawn } from 'node:child_process'
import { createServer, type AddressInfo } from 'node:net'
import { setTimeout as sleep } from 'node:timers/promises'
import { isMoving } from './inspect.mjs'

declare global {
  interface Window {
    /** Listed by the sandbox's phone. */
    seenErrors: string[]
  }
}

const environment = {
  // Without a GPU, compositing would take the time in which a live is to be encoded.
  WEBKIT_DISABLE_COMPOSITING_MODE: '1',
  // Without a sound card, time would stand still for whatever has sound.
  GST_PLUGIN_FEATURE_RANK: 'fakeaudiosink:MAX,autoaudiosink:NONE,pulsesink:NONE,alsasink:NONE',
}

/** The program ends with this process, however that ends. */
const start = (program: string, args: string[], display?: string) =>
  spawn('setpriv', ['--pdeathsig', 'KILL', program, ...args], {
    env: { ...process.env, ...environment, DISPLAY: display },
    stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
  })

/** A screen of its own for each browser. */
async function openDisplay() {
  const server = start('Xvfb', ['-displayfd', '3', '-screen', '0', '1000x1000x24'])
  const number = await new Promise((done, fail) => {
    server.stdio[3]!.once('data', done)
    server.once('exit', () => fail(new Error('Xvfb has ended: is it installed?')))
  })
  return { name: `:${String(number).trim()}`, server }
}

async function findFreePort() {
  const server = createServer()
  await new Promise<void>(done => server.listen(0, '127.0.0.1', done))
  const { port } = server.address() as AddressInfo
  await new Promise(done => server.close(done))
  return port
}

async function until<T>(what: string, find: () => Promise<T>) {
  const end = Date.now() + 60_000
  while (Date.now() < end) {
    const found = await find().catch(() => undefined) // also between two documents
    if (found) return found
    await sleep(50)
  }
  throw new Error(`No ${what} within a minute`)
}

/** Runs in the page. Resolves when nothing has loaded, changed or moved for a while; a live stream never ends. */
async function standStill(isMoving: string) {
  const isStill = new Function(`return !(${isMoving})()`)
  const state = () => `${performance.getEntriesByType('resource').length} ${document.body.innerText.length}`
  const end = performance.now() + 8_000
  for (let quiet = 0; quiet < 3 && performance.now() < end;) {
    const before = state()
    await new Promise(done => setTimeout(done, 100))
    quiet = state() === before && isStill() ? quiet + 1 : 0
  }
}

/** As large as an iPhone SE's. The window could hardly be narrower. */
export const screen = { width: 375, height: 667 }

const browser = {
  browserName: 'MiniBrowser',
  pageLoadStrategy: 'none',
  timeouts: { script: 20_000 }, // the driver loses an answer now and then: `until` must have time to ask again
  'webkitgtk:browserOptions': {
    binary: '/usr/lib/x86_64-linux-gnu/webkit2gtk-4.1/MiniBrowser',
    args: [
      '--automation',
      '--javascript-can-open-windows-automatically=true',
      '--enable-mock-capture-devices=true',
      '--features=!GetUserMediaRequiresFocus', // no window has the focus on a bare display
    ],
  },
}

export type Iphone = Awaited<ReturnType<typeof openWindow>>

let lastStart: Promise<unknown> = Promise.resolve()
/** A phone with a storage of its own. One starts after the other: two browsers could choose the same port. */
export function openIphone() {
  const started = lastStart.then(openWindow)
  lastStart = started.catch(() => {})
  return started
}

async function openWindow() {
  const display = await openDisplay()
  const port = await findFreePort()
  const driver = start('WebKitWebDriver', [`--port=${port}`], display.name)
  /** The browser ends with its display. */
  function close() {
    driver.kill()
    display.server.kill()
  }

  async function call(method: string, path: string, body?: object) {
    const reply = await fetch(`http://127.0.0.1:${port}${path}`, {
      method,
      body: body && JSON.stringify(body),
      signal: AbortSignal.timeout(90_000), // a stuck driver answers nothing
    })
    const { value } = await reply.json()
    if (value?.error) throw new Error(value.message)
    return value
  }
  try {
    await until('driver', () => call('GET', '/status'))
    const { sessionId } = await call('POST', '/session', { capabilities: { alwaysMatch: browser } })
    const command = (path: string, body?: object) => call(body ? 'POST' : 'GET', `/session/${sessionId}/${path}`, body)
    /** Runs a function in the page. */
    const run = <A extends unknown[], R>(script: (...args: A) => R, ...args: A): Promise<Awaited<R>> =>
      command('execute/async', {
        script: `const args = [...arguments], done = args.pop(); Promise.resolve((${script})(...args)).then(done)`,
        args,
      })

    // The toolbar would keep the first window wider; a popup has none.
    await run(({ width, height }) => void open('about:blank', 'phone', `popup,width=${width},height=${height}`), screen)
    await until('window', async () => {
      for (const handle of await command('window/handles')) {
        await command('window', { handle })
        if ((await run(() => innerWidth)) === screen.width) return true
      }
    })
    return {
      close,
      run,
      /** Opens a listed page of a sandbox, and waits until it has loaded. */
      async open(address: string, page: string, font = 100) {
        await run(() => void Object.assign(window, { isLeft: true }))
        await command('url', { url: `${address}/sandbox/open?${new URLSearchParams({ page, font: String(font) })}` })
        await until('page', () => run(() => !('isLeft' in window) && !!document.querySelector('.page')))
        // If the driver loses the answer, waiting once more changes nothing in the page.
        await until('standstill', () => run(standStill, String(isMoving)).then(() => true))
      },
      async tap(x: number, y: number) {
        const press = ['pointerMove', 'pointerDown', 'pointerUp'].map(type => ({ type, x, y, button: 0 }))
        await command('actions', { actions: [{ type: 'pointer', id: 'finger', actions: press }] })
      },
      photograph: async () => Buffer.from(await command('screenshot'), 'base64'),
    }
  } catch (error) {
    close()
    throw error
  }
}
