/*
 * Checks the group's settings, its name, nickname and remark pages and its announcement, as owner,
 * admin and member. Two parties keep a group's data: the chat service (`club()`, `delivered`) and
 * the host (`hostGroups`, `announcements`). The tests make one of them refuse, or lose its answer,
 * and then compare what both hold with what the page shows. `nextCall` has to come right before
 * the tap that triggers the call, as it spoils the next call of that name. Changes made by others
 * are written straight into the sandbox, and for the group itself announced with
 * `pushGroupChanged`.
 */
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { announcements } from '../../../sandbox/areas/chat/groups/announcements'
import { hostGroups } from '../../../sandbox/areas/chat/groups/records'
import { dissolve } from '../../../sandbox/services/chat'
import { pushGroupChanged, type GroupChat } from '../../../sandbox/services/chat/groups'
import { groups } from '../../../sandbox/services/chat/store'
import { pause, restartApp, settle } from '../../support/app'
import { nextCall } from '../../support/presets'
import { chatCalls, delivered, rows } from '../conversation/support'
import {
  admin,
  club,
  clubId,
  conversation,
  fieldNamed,
  lostAnswer,
  member,
  openPages,
  owner,
  settings,
  shown,
} from './support'

const approval = '进入群聊需向管理员申请'

// Members and tiles together fill 20 cells of the grid: 18 and 2 for those who manage the group,
// 19 and 1 for a plain member. The group has 30 members, so ten are left out.
test.each([
  ['the owner', owner, { people: 18, tiles: 2, rows: [approval, '待处理申请', '群管理员', '解散群聊'] }],
  ['an admin', admin, { people: 18, tiles: 2, rows: [approval, '待处理申请', '退出群聊'] }],
  ['a member', member, { people: 19, tiles: 1, rows: ['退出群聊'] }],
])('%s sees the controls of his role, and only the members shown are read', async (_, as, expected) => {
  const app = await openPages([settings], { as })
  await app.see('群聊设置(30)')
  await app.see(/才村码头集合/)
  // Cells with an `aria-label` are the tiles for actions; the others are members and show their
  // names.
  const names = shown('main .grid button:not([aria-label])').map(cell => cell.textContent)
  const texts = shown('button').map(button => button.textContent!.trim())
  expect({
    people: names.length,
    tiles: shown('main .grid button[aria-label]').length,
    rows: texts.filter(text => /申请|群管理员|解散|退出/.test(text)),
  }).toEqual(expected)
  expect(names.slice(0, 3)).toEqual(['山有木兮', '领跑员小鹿', '周小满'])
  expect(chatCalls('getGroupMemberList')).toHaveLength(1)
})

// The outcomes are told apart by whether the change was carried out, not by whether an answer
// came. A refusal leaves approval on everywhere; a lost answer of the host still ends with
// approval off everywhere.
test.each([
  ['both take it', '', {}, false],
  ['the service refuses', 'updateGroupProfile', { msg: '不行' }, true],
  ['the host refuses', 'chat_group/update', { msg: '不行' }, true],
  ['the host takes it and its answer is lost', 'chat_group/update', lostAnswer, false],
])('switch, service and host agree on approval when %s', async (_, action, outcome, staysOn) => {
  const app = await openPages([settings])
  // The outcome is spread last, so a row adds its message or its way of failing to the common
  // code. The first row names no action and runs undisturbed.
  if (action) nextCall(action, { code: 403, ...outcome })
  await app.tap(approval)
  if (staysOn) await app.see('不行')
  await settle()
  await vi.waitFor(() =>
    expect([
      shown('button[role=switch]')[0]!.getAttribute('aria-checked'),
      club().joinOption,
      hostGroups.get(clubId)!.needsApproval,
    ]).toEqual(staysOn ? ['true', 'approval', true] : ['false', 'free', false]),
  )
})

test('the host hears of the approval switch although the service’s answer is lost', async () => {
  const app = await openPages([settings])
  nextCall('updateGroupProfile', { does: 'lost' })
  // Faked after the pages are open, and for timeouts alone. With `shouldAdvanceTime` they also run
  // on with the real clock, so the waiting helpers keep working; the jump of 15 s then passes the
  // time the app waits for the lost answer.
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] })
  await app.tap(approval)
  await vi.waitFor(() => expect(club().joinOption).toBe('free'))
  await vi.advanceTimersByTimeAsync(15_000)
  await vi.waitFor(() => expect(hostGroups.get(clubId)!.needsApproval).toBe(false))
})

test('quitting from a found message goes back past the lowest page of the group; a refusal stays', async () => {
  // The group's pages lie twice in the stack: conversation and settings, then two search pages,
  // then settings again. Going back one page, or to the nearest conversation, would end in a group
  // the user has left, so the list of groups below is expected.
  const found = [`chat/mail/searchGroupMsg?id=${clubId}`, `chat/groupChat/chatSearch?id=${clubId}&sequence=5`]
  const app = await openPages(['chat/groupChat/groupChat', conversation, settings, ...found, settings], { as: member })
  nextCall('quitGroup', { code: 403, msg: '稍后再试' })
  await app.tap('退出群聊')
  await app.tap('确定')
  await app.see('稍后再试')
  await app.tap('退出群聊')
  await app.see('退出后将不再接收该群聊信息')
  await app.tap('确定')
  await app.at('chat/groupChat/groupChat')
  await app.see('苍山徒步小队')
  await app.gone('洱海晨跑俱乐部')
})

test('open settings follow what others do, up to the group’s end', async () => {
  const app = await openPages([settings], { as: member })
  club().members.get('users_3')!.role = 'admin'
  // Writing to the record alone tells the app nothing; this push is what brings the new role to
  // the open page.
  pushGroupChanged(groups().get(clubId) as GroupChat)
  await app.see(approval)
  dissolve(clubId, 'users_1')
  await app.see('您已不在该群聊中')
  await app.gone('退出群聊')
})

test.each([
  ['groupEdit', '修改群聊名称', '山', 33, '输入名称超过字数限制', () => club().name],
  ['nickname', '我在群里的昵称', '山', 16, '输入昵称超过字数限制', () => club().members.get('users_1')!.nameCard],
])(
  '%s refuses one character too many, and keeps the text through a new reading',
  async (page, label, letter, max, tooLong, saved) => {
    // `page` here is the row's page name. It lies over the settings, so that a successful save can
    // return to them.
    const app = await openPages([settings, `chat/groupChat/${page}?id=${clubId}`])
    await user.clear(fieldNamed(label))
    // One letter over the limit: 34 for the name, 17 for the nickname. The single Backspace
    // further down brings them to 33 and 16, which must pass.
    await user.paste(letter.repeat(max + 1))
    // The group is announced as changed while the text is still unsaved. A page that filled its
    // field anew would show the stored name here, and the refusal below would not appear.
    pushGroupChanged(groups().get(clubId) as GroupChat)
    await settle()
    await app.tap('完成')
    await app.see(tooLong)
    await user.type(fieldNamed(label), '{Backspace}')
    await app.tap('完成')
    await app.at(settings)
    expect(saved()).toBe(letter.repeat(max))
  },
)

test('an unchanged remark is not sent, an emptied one is', async () => {
  const app = await openPages([settings, `chat/groupChat/groupMark?id=${clubId}`])
  expect(fieldNamed('备注').value).toBe('洱海晨跑俱乐部')
  await app.tap('完成')
  await app.press('清空')
  await app.tap('完成')
  await app.see('已修改')
  // 完成 was tapped twice, but one request is listed: the one after the field had been emptied.
  expect(app.sentTo('chat_group/userExtUpdate')).toEqual([{ gid: clubId, group_remark: '' }])
})

test('an announcement whose answer was lost is stored once, and the members get its message', async () => {
  const app = await openPages([conversation, `chat/groupChat/notice?id=${clubId}`], { as: admin })
  await app.tap('编辑')
  await app.type('填写群公告', '周六改到七点')
  // The host stores the announcement and the app hears of a failure. The user then publishes the
  // same text again, which must not make a second entry.
  nextCall('chat_msg/add', { code: 403, ...lostAnswer })
  await app.tap('完成')
  await app.tap('发布')
  await app.see('网络异常，请检查网络')
  await pause()
  await app.tap('完成')
  await app.tap('发布')
  await app.see('已发布')
  // The first entry is the club's announcement from the start, so `slice(1)` leaves what this test
  // has published.
  expect(announcements.all.slice(1).map(({ text }) => text)).toEqual(['周六改到七点'])
  await vi.waitFor(() => expect(JSON.stringify(delivered(clubId, 'users_2').at(-1)!.element)).toContain('周六改到七点'))
})

test('an announcement survives a refusal and goes out once; its unsent message waits in the conversation', async () => {
  const app = await openPages([conversation, `chat/groupChat/notice?id=${clubId}`], { as: admin })
  await app.tap('编辑')
  await app.type('填写群公告', '周六改到七点')
  nextCall('chat_msg/add', { code: 403, msg: '内容审核中' })
  await app.tap('完成')
  await app.tap('发布')
  await app.see('内容审核中')
  await pause()

  // This time the host accepts and the chat service refuses the message about it. Publishing still
  // counts as done; the message stays in the admin's conversation, and users_2 doesn't get it.
  nextCall('sendMessage', { code: 403, msg: '服务繁忙' })
  await app.tap('完成')
  await app.tap('发布')
  await app.see('已发布')
  await user.click(await app.see('完成'))
  await app.at(conversation)
  expect(announcements.all.slice(1).map(({ text }) => text)).toEqual(['周六改到七点'])
  await vi.waitFor(() => expect(rows().at(-1)).toContain('周六改到七点'))
  expect(JSON.stringify(delivered(clubId, 'users_2').map(({ element }) => element))).not.toContain('周六改到七点')
})

test('an announcement that another admin has published meanwhile is not replaced unseen', async () => {
  const app = await openPages([conversation, `chat/groupChat/notice?id=${clubId}`], { as: admin })
  await app.tap('编辑')
  await app.type('填写群公告', '自带水杯')
  // Stored after the editor was opened, so the admin is writing over a text he hasn't seen. 完成
  // must show him that text before anything is replaced.
  announcements.add({ gid: clubId, by: 'users_2', text: '五点半集合', at: Date.now() })
  await app.tap('完成')
  await app.see('内容刚被修改，继续将替换：')
  await app.see('五点半集合')
  await app.tap('取消')
  expect(fieldNamed('公告内容').value).toBe('自带水杯')
  expect(announcements.all.at(-1)!.text).toBe('五点半集合')
})

test('a rewritten announcement is still there after the phone has ended the app; an unchanged one leaves no copy', async () => {
  const app = await openPages([`chat/groupChat/notice?id=${clubId}`], { as: admin })
  await app.tap('编辑')
  expect(fieldNamed('公告内容').value).toContain('才村码头')
  // Opening the editor must not store a copy of the announcement; the copy that outlives the
  // restart comes from typing.
  expect(JSON.stringify(localStorage)).not.toContain('才村码头')
  await app.type('填写群公告', '周六改到七点')
  // From here on the restarted app's `tap` is used.
  const { tap } = await restartApp()
  await tap('编辑')
  expect(fieldNamed('公告内容').value).toBe('周六改到七点')
})

test('a member only reads the announcement', async () => {
  const app = await openPages([`chat/groupChat/notice?id=${clubId}`], { as: member })
  await app.see('山有木兮')
  expect(fieldNamed('公告内容')).toMatchObject({ readOnly: true, value: expect.stringContaining('才村码头') })
  await app.gone('编辑')
})
