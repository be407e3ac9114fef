import 'virtual:uno.css'
import './style.css'
import 'virtual:vant-styles'
import { expectPage, startPrefetching } from './kit/prefetch'
import { startPhone } from './phone'
// Most starts lead to the home tab: it comes in one file with the app itself.
import './pages/tabBar/index.vue'

const root = document.querySelector('#app')!
// A foreign page can frame the app or redirect the app's own web view to it. Only the sandbox's gallery may frame it.
const isInGallery = import.meta.env.MODE !== 'production' && frameElement?.hasAttribute('data-gallery')
if (self === top || isInGallery) startPhone(root)
else root.innerHTML = '<p style="padding: 40vh 24px 0; text-align: center">该页面无法在网页中打开</p>'
startPrefetching()

// Prefetch the likeliest next pages, after the first screen.
setTimeout(() => {
  expectPage('pages/tabBar/chatNew')
  expectPage('pages/tabBar/user')
  expectPage('pages/login/login')
  // A form may stay open over a deployment, after which its picture picker could no longer be loaded.
  if (navigator.onLine) Promise.all([import('./kit/shell'), import('./kit/shell/choose')]).catch(() => {})
}, 3000)
