/*
 * Checks what chat messages turn into: one-line previews, pages opened from shared cards, rows
 * that survive malformed content, and time labels. Elements come from the sandbox's makers or are
 * written out by hand, and go either straight into the app's functions or through sendAs into a
 * conversation. The app's modules are imported inside the tests, after the conversation has opened
 * where a test needs one.
 */
import { expect, test, vi } from 'vitest'
import type { Element } from '@/common/im'
import { sendAs } from '../../../sandbox/services/chat'
import { custom, file, photo, place, text, voice } from '../../../sandbox/services/chat/elements'
import { settle } from '../../support/app'
import { addresses, group, location, me, openConversation, peer, rows } from '../conversation/support'

const share = (source: string, more = {}) => custom('share', source, { source, title: '标题', id: 7, ...more })
const claim = (send: string, receive: string) => custom('redTips', 1, { send, receive, sendNick: '阿岚' })

test('each kind reads as it should in a merged record, the quote bar and the conversation list', async () => {
  await openConversation()
  const { abstractLine, lastMessagePreview, quotePreview } = await import('@/areas/chat/messages/previews')
  // The word service is the messageForShow set below: where it is expected, the list has no
  // wording of its own for the element and falls back on that text. The source constructor is a
  // name that plain objects inherit, so a careless table lookup would find something for it; it
  // has to count as unknown.
  const cases: [Element, merged: string, quoted: string, listed: string][] = [
    [text('你好'), '你好', '你好', 'service'],
    [photo('cat'), '[图片]', '[图片]', 'service'],
    [voice(1), '[语音]', '[语音]', 'service'],
    [file('a.txt', ''), '[文件]', '[文件]a.txt', 'service'],
    [place('南门', 0, 0), '[位置]', '[位置]南门', 'service'],
    [share('mall'), '[分享链接]', '[分享链接]标题', '[链接]标题'],
    [share('video'), '[分享链接]', '[分享链接]标题', '[视频]标题'],
    [share('constructor'), '[分享链接]', '[分享链接]标题', 'service'],
    [custom('redBag', 1), '[澄岫红包]', '[澄岫红包]', '[澄岫红包]'],
    [custom('vote', 1), '[投票]', '', '[投票]'],
    [custom('long', 1), '[接龙]', '', '[接龙]'],
    [custom('notice', '集合'), '集合', '集合', '[群公告]集合'],
    [custom('group_create'), '', '', '小鹿发起了群聊'],
    [claim(me, peer), '', '', '小鹿领取了你的红包'],
    // Claims that their sender didn't make, or that don't concern the user.
    [claim(peer, me), '', '', 'service'],
    [claim('users_4', peer), '', '', 'service'],
  ]
  for (const [element, merged, quoted, listed] of cases) {
    const message = { ...element, nick: '小鹿', from: peer, isRevoked: false, lastTime: 0, messageForShow: 'service' }
    const { tag = '', text } = lastMessagePreview(message)
    // The merged record puts a full-width colon after the nick, the quote bar a half-width one.
    expect([abstractLine(message), quotePreview(message), tag + text]).toEqual([
      `小鹿：${merged}`,
      `小鹿:${quoted}`,
      listed,
    ])
  }
})

test('a card opens the page of its source for each caller, with its values as a query', async () => {
  const app = await openConversation()
  const { toShareDetail } = await import('@/areas/chat/messages/shareSources')
  const intro = JSON.stringify({ sid: 3, ts: 99, source: 'partner', aid: 88, name: '', fid: '' })
  // A case without a page expects that nothing opens. The same card differs by caller: from intro
  // the conversation passes on ts, source, aid, name and fid, while linkSearch passes ts alone.
  // The id 7&x=1 has to arrive escaped, or its tail would become a second parameter.
  const cases: [Parameters<typeof toShareDetail>[1], source: string, more: object, page?: string][] = [
    ['conversation', 'live', { id: '7&x=1' }, 'Live/play?liveId=7%26x%3D1'],
    [
      'conversation',
      'contract',
      { intro },
      'tools/contract/contractDetail?id=7&ts=99&source=partner&aid=88&name=&fid=',
    ],
    ['conversation', 'contract', { intro: '合同' }],
    ['conversation', 'cbean', {}],
    ['stored', 'cbean', { codeNew: 'c' }, 'template/goodsDetails/goodsDetails?id=7&code=c'],
    ['linkSearch', 'cbean', { codeNew: 'c' }, 'cbean/goodsDetails?id=7&code=c'],
    ['linkSearch', 'contract', { intro }, 'tools/contract/contractDetail?id=7&ts=99'],
    ['moment', 'community', {}],
    ['moment', 'mall', { codeNew: 'c' }, 'template/goodsDetails/goodsDetails?id=7'],
    ['moment', 'ypjz', { ext: '{"pinId":1}' }, 'ypjz/goodsDetails?id=7&pinId=1'],
  ]
  const pushState = vi.spyOn(history, 'pushState')
  for (const [caller, source, more, page] of cases) {
    // Going back and earlier cases may have left calls, and the check below reads the first one.
    pushState.mockClear()
    await toShareDetail({ source, id: 7, ...more }, caller)
    // Without a page both sides are undefined, so the comparison also proves that no address was
    // pushed.
    expect(pushState.mock.calls[0]?.[2], `${caller} ${source}`).toBe(page && `#/pages/${page}`)
    if (page) app.back()
    await vi.waitFor(() => expect(location()).toBe(addresses.single))
    await settle()
  }
})

test('a malformed message costs only its own content', async () => {
  // Five kinds with three bodies each (cut-off JSON, null, and fields of the wrong type) make 15
  // messages, and the three below make 18. With the last, well-formed one, the conversation must
  // show 19 rows.
  const broken = [
    ...['share', 'merge', 'quote', 'vote', 'long'].flatMap(kind =>
      ['{"title":', 'null', '{"title":{},"abstractList":7,"list":[null],"type":"TIMImageElem","payload":5}'].map(json =>
        custom(kind, '', json),
      ),
    ),
    custom('{chat_group.user.add'),
    { type: 'TIMImageElem', payload: { imageInfoArray: [] } },
    { type: 'TIMTextElem', payload: { text: { html: 1 } } },
  ] as Element[]
  const app = await openConversation(addresses.group, () => {
    for (const element of broken) sendAs(peer, group, element)
    sendAs(peer, group, '<img src=x onerror=alert(1)>')
  })
  // The markup must appear as plain text. As the last message sent, it also tells that the rows
  // are ready to be counted.
  await app.see('<img src=x onerror=alert(1)>')
  expect(rows()).toHaveLength(broken.length + 1)
  expect(rows().join()).not.toMatch(/undefined|null|NaN|\[object/)
})

// At 10:05 a message that is exactly ten minutes old has no label, and one that is a second older
// has; a time ahead of the clock has none. A recent message is labelled after all if the previous
// one is from another day, as in the last case, but not for a gap within the day. Without a third
// value the previous message has the same time.
test.each([
  ['2026-03-05 09:55:00', ''],
  ['2026-03-05 09:54:59', '09:54:59'],
  ['2026-03-05 10:30:00', ''],
  ['2026-03-04 23:59:00', '2026-03-04 23:59:00'],
  ['2026-03-05 10:04:00', '', '2026-03-05 08:00:00'],
  ['2026-03-05 10:04:00', '10:04:00', '2026-03-04 20:15:00'],
])('at 10:05 a message of %s is labelled "%s"', async (time, label, previous = time) => {
  const { timeLabel } = await import('@/areas/chat/conversation/rows')
  vi.setSystemTime('2026-03-05 10:05:00')
  // Dates count in milliseconds, timeLabel in seconds. A text without a zone is read as local
  // time, like the clock set above.
  const seconds = (text: string) => new Date(text).getTime() / 1000
  expect(timeLabel(seconds(time), seconds(previous))).toBe(label)
})
