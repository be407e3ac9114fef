import { readFile } from 'node:fs/promises'
import { resolve } from 'node:path'
import { getRequestListener } from '@hono/node-server'
import { createServer, loadEnv, type Plugin, type PreviewServer, type ViteDevServer } from 'vite'
import { ModuleRunner } from 'vite/module-runner'
import { WebSocketServer } from 'ws'
import { otherName, servicePage } from './core/otherName.ts'
import { storeKeys } from './services/store/keys.ts'
import type { Connection } from './core/sockets.ts'

type Sandbox = typeof import('./index.ts')
const paths = /^\/(api|business|test|files|map|streams|store|web|sandbox)(\/|$|\?)/
const sockets = ['/im', '/channel', '/phone', '/relay']

/** Injects the simulated phone before the app's scripts. The built app itself contains none of it. */
const withPhone = (page: string, address = '/') => {
  const { searchParams } = new URL(address, 'http://phone')
  const script = `/sandbox/phone.js?${new URLSearchParams({ phone: searchParams.get('phone') ?? '1' })}`
  return page.replace('<head>', `<head><script src="${script}"></script>`)
}

let compiler: Promise<ViteDevServer> | undefined

/** A sandbox with a state of its own. Its code is compiled once in a process, since each browser test starts one. */
async function loadNewSandbox(root: string) {
  compiler ??= createServer({
    root,
    cacheDir: '.cache/sandbox',
    configFile: false,
    logLevel: 'warn',
    resolve: { alias: { '@': `${root}/src` } },
    server: { middlewareMode: true, ws: false, watch: null },
    optimizeDeps: { noDiscovery: true },
  })
  const { hot } = (await compiler).environments.ssr
  // Not `runnerImport`: it closes its runner at once, and the sandbox loads its heavy libraries on first use.
  const runner = new ModuleRunner({ transport: { invoke: hot.handleInvoke }, hmr: false, sourcemapInterceptor: false })
  return runner.import<Sandbox>('/sandbox/index.ts')
}

/** Serves the sandbox on the app's own origin. */
export const sandbox = (): Plugin => {
  function serve({ middlewares, httpServer }: ViteDevServer | PreviewServer, load: () => Promise<Sandbox>) {
    middlewares.use(async (req, res, next) => {
      if (!paths.test(req.url ?? '')) return next()
      try {
        await getRequestListener((await load()).app.fetch)(req, res)
      } catch (error) {
        next(error)
      }
    })
    const server = new WebSocketServer({ noServer: true })
    httpServer?.on('upgrade', (req, socket, head) => {
      const path = req.url?.split('?')[0] ?? ''
      if (!sockets.includes(path)) return // Vite's hot reload listens on the same server
      server.handleUpgrade(req, socket, head, ws => {
        const connection: Connection = { path, send: frame => ws.send(JSON.stringify(frame)), close: () => ws.close() }
        let last: Promise<unknown> = Promise.resolve()
        const next = (run: (sandbox: Sandbox) => unknown) => {
          last = last.then(load).then(run).catch(console.error)
        }
        // Once the server is shutting down, the sandbox can no longer be loaded.
        ws.on('close', () => httpServer.listening && next(sandbox => sandbox.closed(connection)))
        ws.on('message', (data, isBinary) =>
          next(sandbox => sandbox.receive(connection, isBinary ? (data as Buffer) : String(data))),
        )
      })
    })
  }
  return {
    name: 'sandbox',
    // The app signs for the sandbox's object store, unless it was given the keys of another. A build for a real host
    // must not carry them.
    config({ root = process.cwd() }, { command, mode }) {
      const isForRealHost = command === 'build' && mode !== 'sandbox'
      if (isForRealHost) return
      const env = loadEnv(mode, root)
      if (!env.VITE_STORE_KEY) Object.assign(process.env, storeKeys)
      if (!env.VITE_SERVICE_PAGE) process.env.VITE_SERVICE_PAGE = `http://${otherName}:{port}${servicePage}`
    },
    // Loaded per request, so that an edit takes effect at once.
    transformIndexHtml: (page, { server, originalUrl }) => (server ? withPhone(page, originalUrl) : page),
    configureServer: server => serve(server, () => server.ssrLoadModule('/sandbox/index.ts') as Promise<Sandbox>),
    configurePreviewServer(server) {
      const loaded = loadNewSandbox(server.config.root)
      serve(server, () => loaded)
      server.middlewares.use(async (req, res, next) => {
        if (!/^\/(index\.html)?(\?|$)/.test(req.url ?? '')) return next()
        const page = await readFile(resolve(server.config.root, server.config.build.outDir, 'index.html'), 'utf8')
        res.setHeader('content-type', 'text/html; charset=utf-8').end(withPhone(page, req.url))
      })
    },
  }
}
