import { logIn, people } from '../../sandbox'
import { settle } from './wait'

/** The login ends as after a 401, and `meanwhile` runs before the user `id` logs in. */
export async function logInAgain(id: number, meanwhile?: () => unknown) {
  const { session } = await import('@/config/session')
  const { finishLogin } = await import('@/areas/account/login')
  session.end()
  await settle()
  meanwhile?.()
  await finishLogin(logIn(people.get(id)!, window.location.origin))
  await settle()
}
