import { App } from '@capacitor/app'
import { Keyboard } from '@capacitor/keyboard'
import { Network, type ConnectionStatus } from '@capacitor/network'
import { SplashScreen } from '@capacitor/splash-screen'
import { watch } from 'vue'
import { applyAwake } from '../awake'
import { phone } from '../native'
import { stack } from '../pages'

/** The system knows the kind of connection; only a shell of its own may know a mobile network's generation. */
async function followNetwork() {
  const known = phone.networkType
  let status: ConnectionStatus = await Network.getStatus()
  await Network.addListener('networkStatusChange', changed => (status = changed))
  phone.networkType = () => {
    if (status.connectionType !== 'cellular') return status.connectionType
    const generation = known()
    return /^\dg$/.test(generation) ? generation : '4g'
  }
}

function setUpIosKeyboard() {
  watch(
    () => !stack.at(-1)?.window.bareKeyboard,
    isVisible => Keyboard.setAccessoryBarVisible({ isVisible }),
    { immediate: true },
  )
}

/** Connects the app to the phone that it is installed on. Runs once, when the first page stands. */
export async function startInstalledApp() {
  await SplashScreen.hide()
  applyAwake() // whatever kept the screen on before a reload has ended with it
  // The history closes popups and pages, and leaves the app from the first one.
  if (phone.platform === 'android') await App.addListener('backButton', () => history.back())
  else setUpIosKeyboard()
  await followNetwork()
}
