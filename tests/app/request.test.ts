/*
 * Tests what `request` does when replies are lost, late or refused, above all when the login
 * changes in the meantime. The shopper is logged in first, and presets then decide how the sandbox
 * answers the next call or hold its reply back. The tests deliver such a reply after another
 * login, a renewed token or the login page has come in between. They check the result of the call,
 * the session and the page on top.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { logIn, people } from '../../sandbox'
import { openApp, shopper } from '../support/app'
import { holdReply } from '../support/holdReply'
import { loseReply, nextCall } from '../support/presets'

const rename = { nickname: '新的名字' }

/** The app with the shopper logged in, once the calls of its start are answered. */
async function openAsShopper() {
  const app = await openApp('#/pages/template/set/about', { as: shopper })
  // The calls of the start would otherwise mix with those of the test and could take the answers
  // prepared for it.
  await vi.waitFor(() => expect(app.sentTo('notify/home')).not.toEqual([]), 5000)
  const { stack } = await import('@/kit/pages')
  const { session } = await import('@/config/session')
  return {
    ...app,
    ...(await import('@/config/request')),
    session,
    topRoute: () => stack.at(-1)!.route,
    logInAs: (id: number) => session.start(logIn(people.get(id)!)),
  }
}

describe('a late reply after another user has logged in', () => {
  test('a renewed token neither resends the call nor replaces the token', async () => {
    const { request, session, logInAs, sentTo } = await openAsShopper()
    nextCall('User/profile', { code: 10014 })
    const late = holdReply('User/profile')
    const call = request('User/profile', rename)
    // Waits until the host has dealt with the call, so the other user logs in between the handling
    // and the reply.
    await late.handled
    logInAs(2)
    const { token } = session
    void late.deliver()
    await expect(call).rejects.toMatchObject({ why: 'login' })
    // One request in all: sending it again would rename the second user.
    expect(sentTo('User/profile')).toHaveLength(1)
    expect(session.token).toBe(token)
  })

  test('is withheld, unless the call itself changes the login', async () => {
    const { request, logInAs } = await openAsShopper()
    // Both replies arrive after the change of user. The first is withheld, but the host may have
    // acted on it, which `mayHaveActed` tells the caller.
    const calls = [request('User/index'), request('user/logout', {}, { changesLogin: true })]
    logInAs(2)
    expect(await Promise.allSettled(calls)).toMatchObject([
      { reason: { why: 'userChanged', mayHaveActed: true } },
      { value: { code: 200 } },
    ])
  })
})

test('a reply that arrives while the login page is open waits for its user', async () => {
  const { request, logInAs, topRoute, back } = await openAsShopper()
  const { loginAgain } = await import('@/config/session')
  const call = request('User/profile', rename)
  void loginAgain(performance.now(), false)
  await vi.waitFor(() => expect(topRoute()).toBe('pages/login/login'), 5000)
  // The host has already carried out the call; only its reply waits until the same user is logged
  // in and the page is closed.
  await vi.waitFor(() => expect(people.get(1)).toMatchObject(rename))
  logInAs(1)
  back()
  expect((await call).code).toBe(200)
})

describe('a renewed token', () => {
  test('is kept although the call asks for no login', async () => {
    const { request, session } = await openAsShopper()
    const { token } = session
    nextCall('im/home', { code: 10014 })
    // The call itself fails, yet the new token that came with the reply must be kept, or the next
    // call would be refused.
    await expect(request('im/home', {}, { isLogin: 2, isReturn: 1 })).rejects.toMatchObject({ why: 'login' })
    expect(session.token).not.toBe(token)
    expect((await request('User/index')).code).toBe(200)
  })

  test('keeps the user logged in when a 401 for the old one overtakes it', async () => {
    const { request, session, topRoute } = await openAsShopper()
    nextCall('User/profile', { code: 10014 })
    const renewal = holdReply('User/profile')
    const renewing = request('User/profile', rename)
    // The host has renewed the token by now but the app doesn't know it, so the next request still
    // goes out with the old one and is refused.
    await renewal.handled
    const refusal = holdReply('User/index')
    const refused = request('User/index')
    await refusal.handled
    await refusal.deliver()
    void renewal.deliver()
    expect(await Promise.all([renewing, refused])).toMatchObject([{ code: 200 }, { code: 200 }])
    expect(session.user?.id).toBe(1)
    expect(topRoute()).not.toBe('pages/login/login')
  })
})

test('a login that has ended leaves that of another user in a second browser tab alone', async () => {
  const { request, topRoute } = await openAsShopper()
  const { storage } = await import('@/kit/storage')
  const other = logIn(people.get(2)!)
  // Written straight to the storage, as a second tab would do, so this tab's session knows nothing
  // of it.
  storage.set('userinfo', other)
  nextCall('User/index', { code: 401 })
  // The rejection is expected; without a handler it would fail the test run.
  request('User/index').catch(() => {})
  await vi.waitFor(() => expect(topRoute()).toBe('pages/login/login'), 5000)
  expect(storage.get('userinfo')).toEqual(other)
})

test('an HTTP 502 with a JSON body is no answer, for calls and uploads', async () => {
  const { request, upload } = await openAsShopper()
  loseReply('User/profile')
  await expect(request('User/profile', rename)).rejects.toMatchObject({ why: 'failed' })
  loseReply('ali_yun_img_upload/upload')
  await expect(upload('ali_yun_img_upload/upload', new File(['x'], 'a.png'))).rejects.toMatchObject({ why: 'failed' })
})

test('a mobile connection that the browser calls "2g", because it is slow, is used', async () => {
  // `type` names the kind of connection and `effectiveType` only its measured speed, so "2g" here
  // may not count as a connection too old to use.
  Object.assign(navigator, { connection: { type: 'cellular', effectiveType: '2g' } })
  onTestFinished(() => void Reflect.deleteProperty(navigator, 'connection'))
  const { request } = await openAsShopper()
  expect((await request('User/index')).code).toBe(200)
})

test('a quiet read that starts another one stays quiet itself', async () => {
  const { isQuiet, quietly } = await import('@/kit/quiet')
  // The second value is read after the inner call has ended, which must not end the outer one. The
  // last is read outside both.
  const seen = quietly(() => [quietly(isQuiet), isQuiet()])
  expect([...seen, isQuiet()]).toEqual([true, true, false])
})
