import { LocalNotifications } from '@capacitor/local-notifications'
import { PushNotifications } from '@capacitor/push-notifications'
import { expect, test, vi } from 'vitest'
import { pushListeners } from '@/kit/native'
import { listenForPushes } from '@/kit/shell/notices'

vi.mock('@capacitor/core', () => ({ Capacitor: { isPluginAvailable: () => true } }))
vi.mock('@capacitor/local-notifications', () => ({ LocalNotifications: { addListener: vi.fn() } }))
vi.mock('@capacitor/push-notifications', () => ({ PushNotifications: { addListener: vi.fn() } }))

listenForPushes()
const listeners = new Map<string, (event: never) => void>([
  ...vi.mocked(PushNotifications.addListener).mock.calls,
  ...vi.mocked(LocalNotifications.addListener).mock.calls,
])
const content = '{"params":{"id":7}}'
const tapped = { type: 'click', data: { payload: content } }

test.each([
  ['pushNotificationReceived', { data: { content } }, { type: 'receive', data: { content } }],
  ['pushNotificationActionPerformed', { notification: { data: { content } } }, tapped],
  ['pushNotificationActionPerformed', { notification: { data: { payload: content } } }, tapped],
  ['localNotificationActionPerformed', { notification: { extra: content } }, tapped],
])('the plugin’s %s with %j reaches the app', (name, event, heard) => {
  const hear = vi.fn()
  pushListeners.push(hear)
  listeners.get(name)!(event as never)
  expect(hear).toHaveBeenCalledExactlyOnceWith(heard)
})
