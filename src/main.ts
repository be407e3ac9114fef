import 'virtual:uno.css'
import './style.css'
import 'virtual:vant-styles'
import { expectPage, startPrefetching } from './kit/prefetch'
import { startPhone } from './phone'
// Most starts lead to the home tab: it comes in one file with the app itself.
import './pages/tabBar/index.vue'

document.documentElement.style.setProperty('--screen-height', `${innerHeight}px`)
startPhone(document.querySelector('#app')!)
startPrefetching()

// Prefetch the likeliest next pages, after the first screen.
setTimeout(() => {
  expectPage('pages/tabBar/user')
  expectPage('pages/login/login')
}, 3000)
