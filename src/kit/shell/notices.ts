import { Capacitor } from '@capacitor/core'
import { LocalNotifications } from '@capacitor/local-notifications'
import { PushNotifications } from '@capacitor/push-notifications'
import type { PushEvent } from '../device'
import { pushListeners } from '../native'

const emitPush = (event: PushEvent) => {
  for (const listener of pushListeners) listener(event)
}

export function listenForPushes() {
  // An Android app that is built without a push service lacks the plugin.
  if (!Capacitor.isPluginAvailable('PushNotifications')) return
  void PushNotifications.addListener('pushNotificationReceived', ({ data }) => emitPush({ type: 'receive', data }))
  // The system itself shows a push that arrives while the app is closed. Its tap brings the push's `content`.
  void PushNotifications.addListener('pushNotificationActionPerformed', ({ notification: { data } }) =>
    emitPush({ type: 'click', data: { payload: data?.payload ?? data?.content } }),
  )
}
void LocalNotifications.addListener('localNotificationActionPerformed', ({ notification }) =>
  emitPush({ type: 'click', data: { payload: notification.extra } }),
)

let last = Date.now() % 2 ** 30
/** Does nothing if the user has turned notifications off; that is not an error. */
export async function notify({ title, content, payload }: { title: string; content: string; payload: unknown }) {
  const { display } = await LocalNotifications.requestPermissions()
  if (display !== 'granted') return
  // For an exact one, Android would first open its settings for alarms.
  const notification = { id: ++last, title, body: content, extra: payload, isExactNotification: false }
  await LocalNotifications.schedule({ notifications: [notification] })
}

export async function removeNotices() {
  await LocalNotifications.removeAllDeliveredNotifications()
  if (Capacitor.isPluginAvailable('PushNotifications')) await PushNotifications.removeAllDeliveredNotifications()
}

export const pushId = () =>
  new Promise<string>((done, fail) => {
    void PushNotifications.addListener('registration', ({ value }) => done(value)).catch(fail)
    void PushNotifications.addListener('registrationError', ({ error }) => fail(new Error(error))).catch(fail)
    // The system shows no push until the user has allowed it. The id doesn't depend on the answer.
    PushNotifications.requestPermissions().catch(fail)
    PushNotifications.register().catch(fail)
  })
