import { session } from '@/config/session'
import { restartApp } from '@/kit/device'
import { modal } from '@/kit/dialogs'
import { storage } from '@/kit/storage'

const names = { dev: '测试', www: '正式' }

/** Switches between the production and the test host, then restarts the app. */
async function switchEnvironment() {
  const [now, next] = storage.get('isDebug') === 'dev' ? (['dev', 'www'] as const) : (['www', 'dev'] as const)
  const content = `当前为${names[now]}环境,是否切换到${names[next]}环境`
  if (!(await modal({ title: '警告', content, cancel: '否', ok: '是' }))) return
  await session.end({ clearStorage: true })
  storage.set('isDebug', next)
  await restartApp()
}

/** Returns a tap handler that offers the switch after six taps, each within half a second of the last. */
export function useHiddenSwitch() {
  let taps = 0
  let pause: ReturnType<typeof setTimeout> | undefined
  return () => {
    clearTimeout(pause)
    pause = setTimeout(() => (taps = 0), 500)
    if (++taps < 6) return
    taps = 0
    void switchEnvironment()
  }
}
