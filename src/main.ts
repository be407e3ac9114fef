import 'virtual:uno.css'
import './style.css'
import { preparePage } from './kit/pages'
import { startPhone } from './phone'

document.documentElement.style.setProperty('--screen-height', `${innerHeight}px`)
startPhone(document.querySelector('#app')!)

// Where most people go next; the first page doesn't wait for it.
setTimeout(() => {
  for (const route of ['pages/template/goodsDetails/goodsDetails', 'pages/tabBar/user', 'pages/login/login'] as const)
    void preparePage(route)
}, 3000)
