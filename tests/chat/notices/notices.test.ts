/*
 * Checks the notices kept by the host and the push messages kept on the device. The first are
 * seeded through add before the page opens, and their tests follow the unread count and deletion;
 * the second come from pushData in localStorage, which must be rewritten after each change.
 */
import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { notices, type NoticeRecord } from '../../../sandbox/areas/chat/notices/table'
import { isShown } from '../../support/app'
import { nextCall } from '../../support/presets'
import { openChatPage } from '../contacts/support'

/**
 * Months count from 0, so this is 8 April, 01:30 UTC, which the pages show as 09:30.
 */
const at = Date.UTC(2026, 3, 8, 1, 30)
const add = (title: string, more: Partial<NoticeRecord> = {}) =>
  notices.add({ user: 3006, category: 'system', source: '', source_id: 7, title, content: '正文', at, ...more })
const openList = (prepare: () => unknown, address = 'chat/message/message?key=system') =>
  openChatPage(address, { as: '13800003006', prepare })
const dots = () => screen.queryAllByLabelText('未读').filter(isShown).length

// 甲 and 乙 are 20 seconds apart and share 09:30, while 丙 comes a full minute later and gets 09:31.
// Reading 丙 takes the count from 3 to 2.
test('reading a notice lowers its category’s count; notices of one minute share a header', async () => {
  const { tap, see, back } = await openList(() => {
    add('甲')
    add('乙', { at: at + 20_000 })
    add('丙', { at: at + 60_000, content: '丙的正文' })
  }, 'chat/message/messageCate')
  await see('3')
  await tap('系统通知')
  await see('2026-04-08 09:30')
  await see('2026-04-08 09:31')
  await tap('丙')
  await see('2026-04-08 09:31:00')
  back()
  await see('甲')
  expect(dots()).toBe(2)
  back()
  await see('2')
})

test('a notice goes only when the host has deleted it', async () => {
  const { choose, see } = await openList(() => add('甲'))
  // The refusal holds for one call. The row must still be there afterwards, since the second
  // deletion is chosen from it.
  nextCall('notify/del', { code: 403, msg: '不能删除' })
  await choose('甲', '删除')
  await see('不能删除')
  await choose('甲', '删除')
  await see('删除成功')
  await see('暂无数据')
})

test('the push list skips what it can’t read, and stores what was opened and deleted', async () => {
  const linked = { title: '已发货', content: '甲', extras: { type: 1, path: '/pages/tabBar/collect' }, time: at }
  const plain = { title: '', content: '乙', extras: { type: 0 }, time: at }
  // Two of the four entries are unreadable, so the first 删除 belongs to the plain one. What is
  // stored at the end is the linked one alone, marked as seen.
  const app = await openChatPage('msg/notice', { stored: { pushData: [null, plain, { content: 5 }, linked] } })
  await app.see('系统消息')
  await user.click(screen.getAllByText('删除')[0]!)
  await app.tap('查看详情')
  await app.at('tabBar/collect')
  await vi.waitFor(() => expect(JSON.parse(localStorage.pushData)).toEqual([{ ...linked, isSee: true }]))
})
