/*
 * Checks making a group and changing its members and admins, both through the pages and through
 * groupCreator. Changes touch two sides, the host's chat_group calls and the roles and members in
 * the chat service, so the tests compare the calls sent with the stored roles. A refusal is set
 * for one call and the step is then repeated, which shows whether marks and typed text were kept.
 */
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { groups } from '../../../sandbox/services/chat/store'
import { pause, settle } from '../../support/app'
import { nextCall } from '../../support/presets'
import { chatCalls, location, rows } from '../conversation/support'
import { admin, club, clubId, conversation, member, openPages, settings, shown } from './support'

const page = (name: string) => `chat/groupChat/${name}?id=${clubId}`
const roleOf = (id: number) => club().members.get(`users_${id}`)?.role
/**
 * Leaves out rows that are ticked but fixed, so that only the marks a user can take back are
 * compared.
 */
const marked = () => shown('[aria-checked=true]:not([aria-disabled=true])').map(row => row.textContent!.trim())

test('a group takes two friends, is made once and replaces the page', async () => {
  const app = await openPages(['chat/groupChat/groupChat', 'chat/groupChat/creatGroup'])
  await app.tap('周小满')
  await app.see('2人以上')
  await app.type('搜索', 'DEM')
  await app.gone('周小满')
  await app.tap('demo')
  const before = groups().size
  // The delay keeps the first call open while the other two clicks land. Without it the page could
  // be gone before they had an effect.
  nextCall('createGroup', { does: 'delay', ms: 100 })
  await user.tripleClick(await app.see('完成'))
  await app.see('山有木兮的群...(3)')
  expect(groups().size).toBe(before + 1)
  app.back()
  await app.at('chat/groupChat/groupChat')
  await app.see('山有木兮的群聊')
})

test('a group whose answer was lost is found, not made again; its name holds no half emoji', async () => {
  await openPages(['chat/groupChat/groupChat'])
  const { groupCreator } = await import('@/areas/chat/groups/create')
  const { ImUnanswered } = await import('@/common/im/errors')
  const { im } = await import('@/common/im')
  const { createGroup } = im
  // Lets the service make the group and then throws the answer away, so the caller sees a failure
  // although the group exists.
  const losesAnswer = (...sent: Parameters<typeof createGroup>) =>
    createGroup(...sent).then(() => Promise.reject(new ImUnanswered()))
  Object.defineProperty(im, 'createGroup', { value: losesAnswer })

  // The emoji takes the seventh and eighth UTF-16 units. A cut after seven would leave half of it,
  // so the expected name ends at 六.
  const create = groupCreator('一二三四五六😀八')
  await expect(create(['users_2', 'users_3'])).rejects.toThrow()
  // The same friends are asked for again: the existing group of three comes back, and the log
  // still holds one call. Other friends need a group of their own, which makes the second call.
  expect(await create(['users_2', 'users_3'])).toMatchObject({ name: '一二三四五六的群聊', memberCount: 3 })
  expect(chatCalls('createGroup')).toHaveLength(1)
  // What is written for other people must not reach these two.
  await expect(create(['users_2', 'users_4'])).rejects.toThrow()
  expect(chatCalls('createGroup')).toHaveLength(2)
})

test('the member page finds by name card and nickname, without its tiles', async () => {
  const app = await openPages([page('member')])
  await app.see('领跑员小鹿')
  expect(shown('main .grid button')).toHaveLength(32)
  await app.type('搜索', '林间')
  // 林间 is in the nickname, while the cell shows the name card. During a search only matching
  // members remain, without the further buttons of the grid.
  await vi.waitFor(() => expect(shown('main .grid button').map(cell => cell.textContent)).toEqual(['领跑员小鹿']))
  await app.tap('领跑员小鹿')
  await app.at('chat/mail/userinfo?imAccount=users_2')
})

test('an admin’s friends join at once, with a line in the conversation; who is in already stays fixed', async () => {
  const app = await openPages([conversation, page('addMember')], { as: admin })
  await user.click(await app.see('周小满'))
  await app.tap('陈掌柜')
  await app.tap('完成')
  await app.at(conversation)
  // 周小满 was clicked too, but is in the group already, so only users_5 may be sent.
  expect(app.sentTo('chat_group/userAdd')).toEqual([{ gid: clubId, user_ids: 'users_5', message: '' }])
  await app.see('洱海晨跑俱乐...(31)')
  await vi.waitFor(() => expect(rows().at(-1)).toContain('林间小鹿邀请陈掌柜加入了群聊'))
})

test('a member gives a reason, which outlasts 取消 and a refusal', async () => {
  const app = await openPages([settings, page('addMember')], { as: member })
  await app.tap('小白')
  await app.tap('完成')
  await app.type('加入群聊申请原因', '我的邻居')
  await app.tap('取消')
  nextCall('chat_group/userAdd', { code: 403, msg: '今日申请过多' })
  await app.tap('完成')
  await app.tap('发送')
  await app.see('今日申请过多')
  await pause()
  // The reason is not typed again after 取消 and the refusal, yet the last request must carry it. An
  // ordinary member's request is only an application, so users_6 is not in the group afterwards.
  await app.tap('完成')
  await app.tap('发送')
  await app.at(settings)
  expect(app.sentTo('chat_group/userAdd').at(-1)).toEqual({ gid: clubId, user_ids: 'users_6', message: '我的邻居' })
  expect(roleOf(6)).toBeUndefined()
})

test('removing: at most 20, never the owner, and marks outlast a search', async () => {
  const app = await openPages([settings, page('delMember')], { as: admin })
  await app.see('群聊成员（30）')
  const crowd = shown('[role=checkbox]').slice(-21)
  for (const row of crowd) await user.click(row)
  await app.tap('删除(21)')
  await app.see('单次最大支持删除20个群成员')
  // The second click takes each mark off again, so the steps below start with none.
  for (const row of crowd) await user.click(row)

  await app.tap('山有木兮')
  await app.type('搜索', '小满')
  await app.tap('周小满')
  // The count is 2 although the search hides 山有木兮. With the owner among the marked the whole
  // request is refused; without him 周小满 alone goes, and 30 becomes 29.
  await app.tap('删除(2)')
  await app.tap('确定')
  await app.see('您没有权限进行该操作')
  await app.press('清空')
  await app.tap('山有木兮')
  await app.tap('删除(1)')
  await app.tap('确定')
  await app.see('群聊设置(29)')
  expect(roleOf(3)).toBeUndefined()
})

test('admins: the host’s refusal changes no role, and whom the service refuses stays marked', async () => {
  const app = await openPages([page('manager')])
  await app.press('添加管理员')
  await app.tap('周小满')
  await app.tap('苏念')
  nextCall('chat_group/adminAdd', { code: 403, msg: '管理员已满' })
  await app.tap('完成')
  await app.see('管理员已满')
  // The host is asked first. After its refusal no role may be changed in the chat service, or the
  // two would disagree.
  expect(chatCalls('setGroupMemberRole')).toEqual([])

  await pause()
  // Refuses one role call, the one for 周小满, who was marked first. 苏念 becomes an admin all the
  // same, and only 周小满 stays marked for the next try.
  nextCall('setGroupMemberRole', { code: 403, msg: '服务繁忙' })
  await app.tap('完成')
  await app.see('服务繁忙')
  await settle()
  expect([location(), marked(), roleOf(3), roleOf(1401)]).toEqual([
    `#/pages/${page('addAdmin')}`,
    ['周小满'],
    'member',
    'admin',
  ])

  await pause()
  await app.tap('完成')
  await app.at(page('manager'))
  await app.see('周小满')
  await app.press('删除管理员')
  await app.tap('领跑员小鹿')
  await app.tap('删除(1)')
  await app.tap('确定')
  await app.at(page('manager'))
  await app.gone('领跑员小鹿')
  expect(app.sentTo('chat_group/adminDelete')).toEqual([{ gid: clubId, user_ids: ['users_2'] }])
})
