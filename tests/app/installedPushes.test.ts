import { LocalNotifications } from '@capacitor/local-notifications'
import { PushNotifications } from '@capacitor/push-notifications'
import { expect, test, vi } from 'vitest'
import { pushListeners } from '@/kit/native'
import { listenForPushes, notify, pushId } from '@/kit/shell/notices'

vi.mock('@capacitor/core', () => ({ Capacitor: { isPluginAvailable: () => true } }))
vi.mock('@capacitor/local-notifications', () => ({
  LocalNotifications: {
    addListener: vi.fn(),
    requestPermissions: async () => ({ display: 'granted' }),
    schedule: vi.fn(),
  },
}))
vi.mock('@capacitor/push-notifications', () => ({
  PushNotifications: {
    addListener: vi.fn(async () => {}),
    register: async () => {},
    requestPermissions: vi.fn(() => new Promise(() => {})),
  },
}))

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

test('registering asks for leave to show pushes, and the id doesn’t wait for the answer', async () => {
  const id = pushId()
  const added = new Map<string, (event: never) => void>(vi.mocked(PushNotifications.addListener).mock.calls)
  added.get('registration')!({ value: 'token' } as never)
  expect(await id).toBe('token')
  expect(PushNotifications.requestPermissions).toHaveBeenCalledOnce()
})

test('a notice doesn’t send the user to Android’s settings for alarms', async () => {
  await notify({ title: '收款', content: '1元', payload: content })
  expect(vi.mocked(LocalNotifications.schedule).mock.lastCall![0].notifications).toMatchObject([
    { body: '1元', isExactNotification: false },
  ])
})
