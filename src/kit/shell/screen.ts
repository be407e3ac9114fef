import { modal, toast } from '../dialogs'

/** Phones' web views can't capture the screen: there only a native shell can answer this request. */
export async function captureScreen() {
  if (!navigator.mediaDevices?.getDisplayMedia) return void toast('当前设备不支持共享屏幕')
  // The browser asks only shortly after a tap.
  if (navigator.userActivation?.isActive === false && !(await modal({ content: '开始共享屏幕', ok: '共享' }))) return
  // It rejects when the user declines.
  return navigator.mediaDevices.getDisplayMedia({ video: true, audio: true }).catch(() => undefined)
}

export async function keepScreenOn(on: boolean) {
  const { KeepAwake } = await import('@capacitor-community/keep-awake')
  await (on ? KeepAwake.keepAwake() : KeepAwake.allowSleep())
}
