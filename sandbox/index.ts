import { Hono } from 'hono'
import { account } from './account'
import { articles } from './articles'
import { cdn } from './files'
import { goodsActions } from './mall'
import { home } from './mall/home'
import { goodsLists } from './mall/lists'
import { chatAccounts, chatFiles } from './im'
import { login } from './login'
import { notifications } from './notices'
import { order } from './order'
import { panel } from './panel'
import { phoneHost } from './phone'
import { scan } from './scan'
import { share } from './share'
import { backOffice, settings } from './settings'
import { start } from './start'
import './stickers'
import { store } from './store'
import { apiHost } from './town'
import { wallet } from './wallet'
import { web } from './web'

/** The API host, the file CDN and the panel. A new area's stand-ins are named here; the compiler tells which are missing. */
export const app = new Hono()
  .route(
    '/',
    apiHost(
      {
        ...start,
        ...account,
        ...login,
        ...wallet,
        ...order,
        ...goodsLists,
        ...goodsActions,
        ...home,
        ...scan,
        ...share,
        ...articles,
        ...chatAccounts,
        ...notifications,
        ...settings,
      },
      backOffice,
    ),
  )
  .route('/', cdn)
  .route('/', chatFiles)
  .route('/', store)
  .route('/', panel)
  .route('/', phoneHost)
  .route('/', web)

// What the server and the tests need besides.
export { closed, receive, type Line } from './lines'
export { forgetAll } from './memory'
export { codes } from './codes'
export { logIn, people } from './people'
export { payBill } from './purse'
export { presets, type Preset } from './presets'
