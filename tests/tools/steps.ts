import { landmarks } from '../../sandbox/services/map/places'
import { openApp, shopper } from '../support/app'
import { leaveApp } from '../support/steps'

export const { dali } = landmarks

/** Opens a page once the phone's answers are set, since it locates the user at once. */
export async function openLocated(route: 'pages/around/category' | 'pages/around/station', answers: object = {}) {
  const app = await openApp('#/pages/around/sendMsg', { as: shopper })
  await app.see('本地群发')
  Object.assign(app.answers, { position: dali, addContact: '1', ...answers })
  const { openPage } = await import('@/kit/pages')
  return {
    ...app,
    open: () => openPage(route),
  }
}

/** The app goes to the background and comes back. */
export const leaveAndReturn = () => leaveApp()()
