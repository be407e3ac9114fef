import { logIn, people } from '../../sandbox'
import { settle } from './wait'

/**
 * The user `id` logs in over whoever is logged in: pages that hear of an expired login don't end it. Another user then
 * opens the page at `address`, as his login has closed all others.
 */
export async function logInAgain(id: number, address?: string) {
  const { finishLogin } = await import('@/areas/account/login')
  await finishLogin(logIn(people.get(id)!, window.location.origin))
  const { openAddress } = await import('@/kit/pages')
  if (address) openAddress(address)
  await settle()
}

/** The login ends as after a 401. */
export async function loseLogin() {
  const { session } = await import('@/config/session')
  void session.end()
  await settle()
}
