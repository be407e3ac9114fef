import { askPermission, openSettings, permissionState, type PermissionName } from '@/kit/device'
import { modal } from '@/kit/dialogs'
import { mountOverlay } from '@/kit/overlay'
import PermissionBanner from './PermissionBanner.vue'

const place = ['位置权限说明', '需要授权澄岫视界位置权限，以正常使用定位、附近、查询功能等功能。'] as const
const reasons: Record<PermissionName, readonly [title: string, body: string]> = {
  'android.permission.CAMERA': ['相机权限说明', '需要授权澄岫视界相机权限，以正常使用拍照、扫一扫、直播等功能。'],
  'android.permission.READ_EXTERNAL_STORAGE': [
    '存储权限说明',
    '需要授权澄岫视界存储权限，以正常选择照片、视频等功能。',
  ],
  'android.permission.WRITE_EXTERNAL_STORAGE': [
    '存储权限说明',
    '需要授权澄岫视界存储权限，以正常保存照片、视频等功能。',
  ],
  'android.permission.ACCESS_COARSE_LOCATION': place,
  'android.permission.ACCESS_FINE_LOCATION': place,
  'android.permission.READ_CONTACTS': [
    '通讯录权限说明',
    '需要授权澄岫视界通讯录权限，以正常从通讯录添加收货人信息、通讯录导入手机号。',
  ],
  'android.permission.WRITE_CONTACTS': ['通讯录权限说明', '需要授权澄岫视界通讯录权限，以正常添加通讯录。'],
  'android.permission.RECORD_AUDIO': ['麦克风权限说明', '需要授权澄岫视界麦克风权限，以正常使用语音消息、直播等功能。'],
  'android.permission.CALL_PHONE': ['拨打电话权限说明', '需要授权澄岫视界电话权限，以正常使用快捷拨打电话功能。'],
}

/** Shows the reason in a banner while the system prompt is open. If the phone answers at once, no banner appears. */
function explain(title: string, body: string) {
  let remove = () => {}
  const soon = setTimeout(() => (remove = mountOverlay(PermissionBanner, { title, body })), 200)
  return () => {
    clearTimeout(soon)
    remove()
  }
}

/** Requests a permission and explains why. Continue only on "granted". Rejects if the phone can't ask. */
export async function requestPermissions(
  name: PermissionName,
): Promise<'granted' | 'denied' | 'deniedCancel' | 'setting'> {
  const [title, body] = reasons[name]
  const answer = await ask(name, title, body).catch(cause => {
    throw new Error('fail', { cause })
  })
  return answer === 'deniedAlways' ? offerSettings(name) : answer
}

/** Asks for both without the banner, and offers the settings for each that is denied for good. True: both granted. */
export async function requestCameraAndMicrophone() {
  const names = ['android.permission.CAMERA', 'android.permission.RECORD_AUDIO'] as const
  const answers = []
  // The system shows one prompt at a time.
  for (const name of names) answers.push(await askPermission(name).catch(() => 'denied'))
  for (const [at, name] of names.entries()) if (answers[at] === 'deniedAlways') await offerSettings(name)
  return answers.every(answer => answer === 'granted')
}

async function offerSettings(name: PermissionName) {
  if (!(await modal({ content: reasons[name][1], cancel: '暂不', ok: '去设置' }))) return 'deniedCancel'
  return openSettings().then(
    () => 'setting' as const,
    () => 'deniedCancel' as const,
  )
}

async function ask(name: PermissionName, title: string, body: string) {
  if ((await permissionState(name)) === 'authorized') return 'granted'
  const closeBanner = explain(title, body)
  return askPermission(name).finally(closeBanner)
}
