import { askPermission, openSettings, permissionState, type PermissionName } from '@/kit/device'
import { modal } from '@/kit/dialogs'
import { mountOverlay } from '@/kit/overlay'
import { Unanswered } from '@/kit/unanswered'
import PermissionBanner from './PermissionBanner.vue'
import { reasons } from './permissionReasons'

/** Shows the reason in a banner while the system prompt is open. If the phone answers at once, no banner appears. */
function explain(title: string, body: string) {
  let remove = () => {}
  const soon = setTimeout(() => (remove = mountOverlay(PermissionBanner, { title, body })), 200)
  return () => {
    clearTimeout(soon)
    remove()
  }
}

/** Requests a permission and explains why. Continue only on "granted". Rejects with "fail" if the phone can't ask. */
export async function requestPermissions(
  name: PermissionName,
): Promise<'granted' | 'denied' | 'deniedCancel' | 'setting'> {
  const [title, body] = reasons[name]
  const answer = await ask(name, title, body).catch(() => {
    throw new Unanswered('fail')
  })
  return answer === 'deniedAlways' ? offerSettings(name) : answer
}

export const requestCameraAndMicrophone = () =>
  requestTogether('android.permission.CAMERA', 'android.permission.RECORD_AUDIO')

/** Asks for all without the banner, and offers the settings for each that is denied for good. True: all granted. */
export async function requestTogether(...names: PermissionName[]) {
  const answers = []
  // The system shows one prompt at a time.
  for (const name of names) answers.push(await askPermission(name).catch(() => 'denied'))
  for (const [at, name] of names.entries()) if (answers[at] === 'deniedAlways') await offerSettings(name)
  return answers.every(answer => answer === 'granted')
}

async function offerSettings(name: PermissionName) {
  if (!(await modal({ content: reasons[name][1], cancel: '暂不', ok: '去设置' }))) return 'deniedCancel'
  return (await openSettings()) ? 'setting' : 'deniedCancel'
}

async function ask(name: PermissionName, title: string, body: string) {
  if ((await permissionState(name)) === 'authorized') return 'granted'
  const closeBanner = explain(title, body)
  return askPermission(name).finally(closeBanner)
}
