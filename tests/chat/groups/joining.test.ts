/*
 * Checks how people get into a group, by scanning its code or through an application that an admin
 * decides. A test opens a stack of pages, acts on the top one and follows the address to see where
 * it leads. Applications are kept by the host and members by the chat service, so both are
 * compared.
 */
import { expect, test } from 'vitest'
import { applications } from '../../../sandbox/areas/chat/groups/applications'
import { hostGroups } from '../../../sandbox/areas/chat/groups/records'
import { pause } from '../../support/app'
import { club, clubId, conversation, member, openPages, settings } from './support'

const stranger = '13800000006'
/**
 * The list lies beneath the join page, and a sent application must lead back to it.
 */
const joinPage = ['chat/groupChat/groupChat', `chat/groupChat/joinGroup?id=${clubId}&sid=1`]

test('with approval a scan ends in an application', async () => {
  const app = await openPages(joinPage, { as: stranger })
  await app.see('洱海晨跑俱乐部（30）')
  await app.tap('加入群聊')
  await app.type('加入群聊申请原因', '想一起跑')
  await app.tap('发送')
  await app.see('申请已发送')
  await app.at('chat/groupChat/groupChat')
  expect(applications.all.at(-1)).toMatchObject({ invitees: ['users_6'], message: '想一起跑' })
  expect(club().members.has('users_6')).toBe(false)
})

test.each([
  ['a member only opens the conversation', member, true, 0],
  ['approval that was turned off meanwhile lets a stranger in at once', stranger, false, 1],
])('%s', async (_, as, needsApproval, requests) => {
  const app = await openPages(joinPage, { as })
  await app.see('洱海晨跑俱乐部（30）')
  // Changed after the page has loaded, so the page holds an old answer and the outcome has to
  // follow the host's present one.
  hostGroups.get(clubId)!.needsApproval = needsApproval
  await app.tap('加入群聊')
  await app.at(conversation)
  // `requests` is also the number of new members: 30 stays 30 for a member and becomes 31 for the
  // stranger.
  await app.see(`洱海晨跑俱乐...(${30 + requests})`)
  expect(app.sentTo('chat_group/userQrcodeAdd')).toHaveLength(requests)
})

test('applications, also one made at the service, are decided one by one and all at once', async () => {
  // Put into the chat service directly, so the host has no record of it; the page has to bring
  // both kinds together.
  const prepare = () => club().applications.set('users_6', { applyMessage: '旧页面来的', time: 0 })
  const app = await openPages([settings], { prepare })
  await app.press('有新申请', 'img')
  await app.tap('同意')
  await app.see('请选择需要处理的申请')

  await app.tap('陈掌柜申请加入群聊')
  await app.see('邀请人：扫群聊二维码')
  await app.tap('拒绝')
  await app.see('周小满邀请青禾、demo加入群聊')
  await app.gone('陈掌柜申请加入群聊')

  await app.tap('全选')
  await app.see('取消')
  await pause()
  await app.tap('同意')
  await app.see('群聊设置(33)')
  // users_5 was refused and three were let in, which takes the group from 30 to 33.
  expect([5, 6, 8, 9].map(id => club().members.has(`users_${id}`))).toEqual([false, true, true, true])
})

test('an application that another admin has decided meanwhile leaves the list; the others stay', async () => {
  const app = await openPages([settings])
  await app.press('有新申请', 'img')
  await app.press('陈掌柜申请加入群聊', 'checkbox')
  // Removed after it has been ticked, so the page sends a decision on something that no longer
  // exists.
  applications.remove(applications.find(({ gid, invitees }) => gid === clubId && invitees[0] === 'users_5')!)
  await app.tap('同意')
  await app.see('申请不存在或已被处理')
  await app.gone('陈掌柜申请加入群聊')
  await app.see('周小满邀请青禾、demo加入群聊')
})
