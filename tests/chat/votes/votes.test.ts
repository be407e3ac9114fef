/*
 * Drives the group chat's vote pages in an app whose host is a sandbox, tapping and typing by
 * visible text and comparing the screen with the requests recorded for an action. The `votes`
 * store belongs to that host, so a test writes ballots into it to act as another phone, or reads
 * it to see what arrived. Refusals and lost answers are set for a coming call, so `nextCall` and
 * `refuseOnce` have to run before the tap that sends it.
 */
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { hasEnded, percentOf } from '@/areas/chat/votes/rules'
import { votes } from '../../../sandbox/areas/chat/votes/votes'
import { pause, settle } from '../../support/app'
import { nextCall, refuseOnce } from '../../support/presets'
import { declineSecondTry } from '../../support/steps'
import { rows } from '../conversation/support'
import { clubId, conversation, lostAnswer, member, openPages, shown } from '../groups/support'

const votePage = (id: number) => [`chat/groupChat/voteDetail?id=${id}`]
const texts = (selector: string) => shown(selector).map(element => element.textContent!.trim())

test('an unreadable end has passed; halves round up, and nobody’s vote is 0 %', () => {
  // Text that is no date, and an empty end, count as ended just like a date in the past.
  expect(['2999-01-01 00:00', '2020-01-01 00:00', 'soon', ''].map(end_at => hasEnded({ end_at }))).toEqual([
    false,
    true,
    true,
    true,
  ])
  // 1 of 8 is 12.5 and becomes 13. 29 of 200 is 14.5, but 29 / 200 * 100 gives 14.499999999999998
  // in floating point and would round to 14, so the order of the arithmetic matters. 0 of 0 must
  // not become NaN.
  expect([percentOf(1, 8), percentOf(6, 8), percentOf(29, 200), percentOf(0, 0)]).toEqual([13, 75, 15, 0])
})

test('a vote is checked and posted to the conversation; after a lost answer the list shows it first', async () => {
  const app = await openPages([conversation, `chat/groupChat/voteMain?gid=${clubId}&source=`])
  await app.tap('发起投票')
  await app.tap('完成')
  await app.see('请填写标题')
  await app.type('投票标题', '去不去')
  await app.type('选项', '去')
  await app.tap('完成')
  await app.see('请填写完整投票选项')
  // Removing the blank second option satisfies the check for complete options, so a vote with one
  // option may be posted.
  await app.press('删除选项2')
  await app.tap('是否多选')
  await app.tap('完成')
  await app.see('截止日期已过，请重新选择')
  // The year is taken from the clock, so the chosen end stays in the future whenever the test
  // runs.
  for (const text of ['截止日期', String(new Date().getFullYear() + 1), '确认']) await app.tap(text)
  nextCall('chat_vote/add', { code: 403, ...lostAnswer })
  await app.tap('完成')
  await app.see('去不去')
  app.back()
  await declineSecondTry('完成')
  const end_at = expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d$/)
  // One request so far: the host kept the vote although its answer was lost, and the declined
  // question sent nothing.
  expect(app.sentTo('chat_vote/add')).toEqual([
    { title: '去不去', intro: '', end_at, type: 1, option: [{ title: '去' }] },
  ])
  await app.tap('完成')
  await app.tap('再次提交')
  await app.at(conversation)
  await vi.waitFor(() => expect(rows().at(-1)).toContain('去不去'))
})

test('a single choice moves; results come after the ballot, also when its answer is lost', async () => {
  const app = await openPages(votePage(2), { as: member })
  await app.tap('投 票')
  await app.see('请选择选项')
  await app.tap('六点半')
  await app.tap('七点')
  expect(texts('[role=radio]')).toEqual(['六点半', '七点', '七点半'])
  nextCall('chat_vote/submit', { code: 403, ...lostAnswer })
  // Three quick clicks have to end in a single ballot, which the last expectation counts.
  await user.tripleClick(await app.see('投 票'))
  await app.see('75%')
  await app.tap('七点半')
  await app.tap('投 票')
  await settle()
  // The tap on 七点半 after the ballot changed nothing. 3 votes at 75 % means four were cast.
  expect(texts('[aria-checked=true]')).toEqual(['七点3票75%'])
  expect(app.sentTo('chat_vote/submit')).toEqual([{ id: 2, option_ids: [2] }])
})

test('a ballot that was taken is not sent again when its results fail to load', async () => {
  const app = await openPages(votePage(2), { as: member })
  await app.tap('七点')
  // Set only after the page has loaded, so it strikes the reading of the results that follows the
  // ballot.
  nextCall('chat_vote/detail', { code: 403, msg: '服务繁忙' })
  await app.tap('投 票')
  await app.see('服务繁忙')
  await pause()
  await app.tap('投 票')
  await app.see('75%')
  expect(app.sentTo('chat_vote/submit')).toHaveLength(1)
})

test('a vote that was cast on another phone is refused and shows its results; one that must wait keeps its choice', async () => {
  const app = await openPages(votePage(2), { as: member })
  await app.tap('七点')
  refuseOnce('chat_vote/submit', '投票还没有开始')
  votes.get(2)!.ballots.set(9, [1])
  await app.tap('投 票')
  await app.see('投票还没有开始')
  await pause()
  // The bare label, without votes or percentage, shows that the refusal revealed no results.
  expect(texts('[aria-checked=true]')).toEqual(['七点'])

  // Key 3 is the user of this page, so the host now holds a ballot for 六点半 while the page still
  // has 七点 chosen.
  votes.get(2)!.ballots.set(3, [1])
  await app.tap('投 票')
  await app.see('您已经投过票了')
  await vi.waitFor(() => expect(texts('[aria-checked=true]')).toEqual([expect.stringMatching(/^六点半\d票/)]))
})

test('several answers toggle, outlast a ballot that never arrived and go out in the options’ order', async () => {
  const app = await openPages(votePage(3), { as: '13800000004' })
  for (const option of ['古城到三塔', '磻溪 S 湾', '才村到龙龛', '磻溪 S 湾']) await app.tap(option)
  const send = fetch
  // The first call puts the real `fetch` back before it rejects, so just one request fails, with
  // the kind of error a browser gives when the network is down.
  vi.stubGlobal('fetch', () => (vi.stubGlobal('fetch', send), Promise.reject(new TypeError('Failed to fetch'))))
  await app.tap('投 票')
  await app.see('网络异常，请检查网络')
  await settle()
  await app.tap('投 票')
  // 磻溪 S 湾 was tapped twice and is off again, which leaves two of the three options.
  await vi.waitFor(() => expect(votes.get(3)!.ballots.get(4)).toEqual([1, 3]))
})

test('an ended vote takes no choice and shows no results to who hasn’t voted', async () => {
  const app = await openPages(votePage(4), { as: member })
  await app.tap('橙色')
  await app.see('投票已结束')
  expect([texts('[role=radio]'), texts('[aria-checked=true]')]).toEqual([['橙色', '湖蓝'], []])
})

test('the lists say what has ended, and a vote is shared from its page', async () => {
  const app = await openPages(['chat/groupChat/voteJoin'])
  await app.see('已结束')
  await app.see('进行中')
  await app.tap('你常跑哪几条路线')
  await app.press('分享')
  await app.see('澄岫好友')
  await app.gone('澄岫朋友圈')
  await app.tap('微信好友')
  expect(JSON.parse(localStorage.shareData)).toMatchObject({ source: 'vote', id: 3, intro: '投票' })
  expect(app.asked.at(-1)!.fields).toMatchObject({ kind: 'card', path: '/pagesChat/groupChat/voteDetail?id=3' })
})
