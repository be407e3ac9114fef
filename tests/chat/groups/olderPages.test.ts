/*
 * Plays the group owner on the info, management and member pages, by tapping what is on screen and
 * then reading the sandbox's own record through `club()`. Where a refusal is wanted, `nextCall`
 * queues it for one coming call, so the same tap made again meets the normal service. The
 * `pause()` between the two tries separates the refused one from its repetition.
 */
import { expect, test, vi } from 'vitest'
import { pause } from '../../support/app'
import { nextCall } from '../../support/presets'
import { club, clubId, openPages, shown } from './support'

const page = (name: string) => `chat/groupChat/${name}?groupId=${clubId}`

test('a refused transfer says why; an accepted one names the new owner and goes back three pages', async () => {
  const app = await openPages(['chat/groupChat/groupChat', page('groupInfo'), page('groupManagement')])
  await app.tap('群主转让')
  await app.tap('确认')
  await app.see('请先选择要转让的成员')
  await app.tap('苏念')
  await app.tap('周小满')
  nextCall('chat_group/modifyHolder', { code: 403, msg: '对方未实名' })
  await app.tap('确认')
  await app.see('对方未实名')
  await pause()
  await app.tap('确认')
  await app.at('chat/groupChat/groupChat')
  // Ids 1 and 3 are the former and the new owner: the role has moved over, and the former owner
  // stays in the group as a member.
  expect([1, 3].map(id => club().members.get(`users_${id}`)!.role)).toEqual(['member', 'owner'])
})

test('an invitation names the first friend, adds all, and only a success counts', async () => {
  const app = await openPages([page('groupUser')])
  await app.tap('邀请进群')
  await app.tap('小白')
  await app.tap('青禾')
  await app.see('已选择（2）')
  nextCall('chat_group/userAdd', { code: 403, msg: '群成员已满' })
  await app.tap('确定邀请')
  await app.see('群成员已满')
  await pause()
  await app.tap('确定邀请')
  await app.see('邀请成功')
  await app.at(page('groupUser'))
  expect(app.sentTo('chat_group/invite').at(-1)).toEqual({ holder_id: '1', union_id: clubId, invite_user_id: '6' })
  // The club starts with 30 members, so two friends make 32; the refused first try has added
  // nobody.
  expect(club().members.size).toBe(32)
})

test('the owner mutes and removes a member; a refused switch goes back', async () => {
  const app = await openPages([page('groupUser')])
  await app.tap('周小满')
  await app.see('ID:3')
  nextCall('setGroupMemberMuteTime', { code: 403, msg: '服务繁忙' })
  await app.tap('禁言该用户')
  await app.see('服务繁忙')
  expect(shown('button[role=switch]')[0]!.getAttribute('aria-checked')).toBe('false')
  await app.tap('禁言该用户')
  // `muteUntil` counts in seconds, hence the division of the clock's milliseconds.
  await vi.waitFor(() => expect(club().members.get('users_3')!.muteUntil).toBeGreaterThan(Date.now() / 1000))

  await app.tap('移出群聊')
  await app.tap('确定')
  await app.at(page('groupUser'))
  await app.gone('周小满')
  expect(club().members.has('users_3')).toBe(false)
})
