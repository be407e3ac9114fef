import { Hono } from 'hono'
import { cdn } from './files'
import { panel } from './panel'
import { start } from './start'
import { apiHost } from './town'

/** The API host, the file CDN and the panel. A new area's stand-ins are named here; the compiler tells which are missing. */
export const app = new Hono()
  .route('/', apiHost({ ...start }, {}))
  .route('/', cdn)
  .route('/', panel)

// What the server and the tests need besides.
export { closed, receive, type Line } from './lines'
export { forgetAll } from './memory'
export { logIn, people } from './people'
export { presets, type Preset } from './presets'
