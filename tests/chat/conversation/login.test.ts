/*
 * Checks what passes from one login to the next on the same phone: messages, deletions, unsent
 * text and running uploads. Each test opens a conversation as 苏念, ends or replaces the login, and
 * then looks at the rows, the text field or the store of the chat service. Logging in as 1401
 * again must bring everything back, while 1402 must find nothing of the user before.
 */
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { sendAs } from '../../../sandbox/services/chat'
import { messageCalls } from '../../../sandbox/services/chat/messages'
import { accountStateOf, messages } from '../../../sandbox/services/chat/store'
import { isAt } from '../../support/address'
import { settle, restartApp } from '../../support/app'
import { logInAgain, loseLogin } from '../../support/logInAgain'
import { addresses, delivered, field, group, location, me, openConversation, peer, rows } from './support'

test('the next user of the phone sees a shared group from his own side', async () => {
  const app = await openConversation(addresses.group, () => {
    sendAs(me, group, '我先到了')
    sendAs('users_2', group, '堵车')
  })
  // Deletes the message for this user alone. The next one still gets it, and sees 苏念 as a sender
  // with her name, since he is now the other side.
  await app.choose('堵车', '删除')
  await app.gone('堵车')
  await logInAgain(1402, addresses.group)
  await vi.waitFor(() => expect(rows()).toEqual(['苏念我先到了', '林间小鹿堵车']))
})

test.each([
  ['one person', 'single', peer, me, false],
  ['one person, also if the chat service was restarted', 'single', peer, me, true],
  ['a group, also if the chat service was restarted', 'group', 'users_2', group, true],
] as const)(
  'what arrived or was recalled while the login had run out shows in the open talk with %s',
  async (_, page, from, to, restarts) => {
    await openConversation(addresses[page], () => {
      sendAs(from, to, '发错了')
      sendAs(from, to, '在吗')
    })
    await loseLogin()
    // Takes away the service's log for this account, so that the page can't catch up from it and
    // must find the missed messages another way.
    if (restarts) accountStateOf(me).log = undefined
    messageCalls.revokeMessage({ ID: delivered(to, from)[0]!.ID }, from)
    sendAs(from, to, '改到周日了')
    await logInAgain(1401)
    // Sent after the login, to show that live messages come in again and stand behind those that
    // were caught up.
    sendAs(from, to, '带伞')
    const texts = () => rows().map(row => row.replace(/林间小鹿|顾清和/, ''))
    await vi.waitFor(() => expect(texts()).toEqual(['撤回了一条消息', '在吗', '改到周日了', '带伞']))
  },
)

test('unsent text is there again when its writer comes back, also after a restart, but not for the next user', async () => {
  const app = await openConversation(addresses.group)
  await user.type(field(), '周六见，我带')
  app.back()
  await vi.waitFor(() => expect(location()).not.toBe(addresses.group))
  await app.open(addresses.group)
  await vi.waitFor(() => expect(field().value).toBe('周六见，我带'))
  await restartApp(addresses.group)
  await vi.waitFor(() => expect(field().value).toBe('周六见，我带'))
  await logInAgain(1402, addresses.group)
  await vi.waitFor(() => expect(field().value).toBe(''))
})

test('a file that is still uploading is never sent in the name of the next user', async () => {
  const app = await openConversation(addresses.group)
  const send = fetch
  let endUpload: ((reply: Response) => void) | undefined
  // Holds back the answer to the upload until endUpload is called, after the next user has logged
  // in. Other requests go through the real fetch, which was saved before the stub.
  vi.stubGlobal('fetch', (url: string, init?: RequestInit) =>
    init?.method === 'PUT' ? new Promise(done => (endUpload = done)) : send(url, init),
  )
  const path = `${window.location.origin}/files/pic/deer.png`
  app.answers.choose = [{ path, name: '工资单.pdf', size: 9, type: 'application/pdf' }]
  await app.more('文件')
  await vi.waitFor(() => expect(endUpload).toBeDefined())
  await logInAgain(1402)
  endUpload!(new Response())
  await settle()
  // Searches all stored messages, not just this group's, since the file could also have gone
  // elsewhere or under another sender.
  expect([...messages().values()].filter(({ element }) => JSON.stringify(element).includes('工资单'))).toEqual([])
})

test('what is written after the login has run out stays in the field until its writer has logged in', async () => {
  const app = await openConversation()
  await loseLogin()
  await user.type(field(), '我晚点到')
  await app.tap('发送')
  await isAt('login/login')
  await logInAgain(1401)
  // The login must not send the text by itself: it waits in the field, and the second tap delivers
  // it exactly once.
  await vi.waitFor(() => expect(field().value).toBe('我晚点到'))
  await app.tap('发送')
  await vi.waitFor(() => expect(delivered()).toHaveLength(1))
})
