import 'virtual:uno.css'
import './style.css'
import { startPhone } from './phone'

document.documentElement.style.setProperty('--screen-height', `${innerHeight}px`)
startPhone(document.querySelector('#app')!)
