/*
 * Joins the action handlers of the areas into two tables and builds the Hono app that answers with
 * them. A request meets `isolateFromApp` first, since it is registered before any route, and then
 * the mounted parts in the order of the `route` calls. They are all mounted at '/', so where two
 * of them match a path, the earlier one gets the request first, and `web` comes last. The stickers
 * module is imported for its side effects alone. The dev server and the tests reach the state,
 * sockets and people through the exports at the end.
 */
import { Hono } from 'hono'
import { account } from './areas/account'
import { activity } from './areas/activity'
import { agent } from './areas/agent'
import { appServices } from './areas/app'
import { chat } from './areas/chat'
import { college } from './areas/college'
import { community } from './areas/community'
import { earnings } from './areas/earnings'
import { feedback } from './areas/feedback'
import { form } from './areas/form'
import { local } from './areas/local'
import { live } from './areas/live'
import { mall } from './areas/mall'
import { merchant } from './areas/merchant'
import { order } from './areas/order'
import { partner } from './areas/partner'
import { promotion } from './areas/promotion'
import { reading } from './areas/reading'
import { video } from './areas/video'
import { spread } from './areas/spread'
import { tools } from './areas/tools'
import { wallet } from './areas/wallet'
import type { BusinessHandlers, Handlers } from './core/handlers'
import { isolateFromApp } from './core/isolation'
import { panel } from './core/panel'
import { apiHost } from './core/server'
import { cdn } from './services/cdn'
import './services/cdn/stickers'
import { chatFiles } from './services/chat'
import { mapService } from './services/map'
import { phoneHost } from './services/phone'
import { store } from './services/store'
import { streamServer } from './services/streams'
import { web } from './services/web'

// Listed by hand, so that the compiler reports an action without a stand-in.
const handlers: Handlers = {
  ...account,
  ...activity,
  ...agent,
  ...appServices,
  ...chat,
  ...college,
  ...community,
  ...earnings,
  ...feedback,
  ...form,
  ...local,
  ...live,
  ...mall,
  ...order,
  ...partner,
  ...promotion,
  ...reading,
  ...video,
  ...spread,
  ...tools,
  ...wallet,
}
/**
 * A table of its own, given to `apiHost` beside the other one: an action name that occurs in both
 * keeps both handlers, whereas within `handlers` the later spread would replace the earlier.
 */
const businessHandlers: BusinessHandlers = {
  ...merchant,
}

/** The API host, the outside services and the panel. */
export const app = new Hono()
  .use(isolateFromApp)
  .route('/', apiHost(handlers, businessHandlers))
  .route('/', cdn)
  .route('/', chatFiles)
  .route('/', mapService)
  .route('/', store)
  .route('/', streamServer)
  .route('/', panel)
  .route('/', phoneHost)
  .route('/', web)

// Used by the dev server and the tests.
export { closed, receive, type Connection } from './core/sockets'
export { resetState } from './core/tables'
export { codes } from './core/codes'
export { logIn, people } from './core/people'
export { payBill } from './core/money'
export { presets, type Preset } from './core/presets'
