import { toast } from '../dialogs'
import { ensureFreshTap } from './freshTap'

/** Phones' web views can't capture the screen: there only a native shell can answer this request. */
export async function captureScreen() {
  if (!navigator.mediaDevices?.getDisplayMedia) return void toast('当前设备不支持共享屏幕')
  if (!(await ensureFreshTap({ content: '开始共享屏幕', ok: '共享' }))) return
  // It rejects when the user declines.
  return navigator.mediaDevices.getDisplayMedia({ video: true, audio: true }).catch(() => undefined)
}

export async function keepScreenOn(on: boolean) {
  const { KeepAwake } = await import('@capacitor-community/keep-awake')
  await (on ? KeepAwake.keepAwake() : KeepAwake.allowSleep())
}
