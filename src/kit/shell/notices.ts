import { LocalNotifications } from '@capacitor/local-notifications'
import { PushNotifications } from '@capacitor/push-notifications'
import type { PushEvent } from '../device'
import { pushListeners } from '../native'

const tell = (event: PushEvent) => {
  for (const hear of pushListeners) hear(event)
}

export function listenForPushes() {
  void PushNotifications.addListener('pushNotificationReceived', ({ data }) => tell({ type: 'receive', data }))
  void PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
    tell({ type: 'click', data: notification.data }),
  )
}
void LocalNotifications.addListener('localNotificationActionPerformed', ({ notification }) =>
  tell({ type: 'click', data: { payload: notification.extra } }),
)

let last = Date.now() % 2 ** 30
/** A user who wants no notices gets none, and that is no failure. */
export async function notify({ title, content, payload }: { title: string; content: string; payload: unknown }) {
  const { display } = await LocalNotifications.requestPermissions()
  if (display !== 'granted') return
  await LocalNotifications.schedule({ notifications: [{ id: ++last, title, body: content, extra: payload }] })
}

export const pushId = () =>
  new Promise<string>((done, fail) => {
    void PushNotifications.addListener('registration', ({ value }) => done(value)).catch(fail)
    void PushNotifications.addListener('registrationError', ({ error }) => fail(new Error(error))).catch(fail)
    PushNotifications.register().catch(fail)
  })
