/*
 * Tests group sign-up lists, in which members add, change and delete numbered lines. Most tests
 * drive the real pages against the sandbox and compare three things: the request that was sent,
 * the list the sandbox then holds, and the card delivered to the conversation. One table calls the
 * line functions directly, without a page. Lost, refused and late replies are set up before the
 * tap or page opening that triggers the request, because they apply to a coming call.
 */
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { changedEntries, loadedLine, newLine, stillToSend, withoutDuplicates } from '@/areas/chat/relays/lines'
import { relays, runRelayId } from '../../../sandbox/areas/chat/relays/relays'
import { pause, settle } from '../../support/app'
import { holdReply } from '../../support/holdReply'
import { loseReply, nextCall } from '../../support/presets'
import { delivered, rows } from '../conversation/support'
import { clubId, conversation, fieldNamed, lostAnswer, member, openPages, shown } from '../groups/support'

const start = `chat/groupChat/long?gid=${clubId}&source=`
const join = `chat/groupChat/longJoin?gid=${clubId}&lid=${runRelayId}`
/**
 * Reads the newest list at the moment of the call, so it shows what the sandbox holds after the
 * latest request.
 */
const latestLines = () => relays.all.at(-1)!.lines.map(({ content }) => content)
/**
 * The payload is turned into text as a whole, so JSON inside it appears with escaped quotes;
 * patterns on a card have to match the backslash as well.
 */
const lastCard = (to: string, from = 'users_1') => JSON.stringify(delivered(to, from).at(-1)?.element.payload)

/**
 * Replaces what the field holds. An empty text stops after clearing, which leaves the line in
 * place but blank.
 */
async function write(line: number, text: string) {
  await user.clear(fieldNamed(`第${line}行`))
  if (text) await user.paste(text)
}

test('a new list is checked, loses its duplicates after a question and stands in the conversation', async () => {
  const app = await openPages([conversation, start])
  await app.type('可填写接龙格式', '名字')
  await app.press('删除第1行')
  await app.tap('发送')
  await app.see('请填写接龙内容')
  for (let line = 0; line < 3; line++) await app.press('添加一行')
  await write(3, '')
  await app.tap('发送')
  await app.see('请填写完整接龙内容')
  await write(3, '我妹妹')
  await app.tap('发送')
  await app.tap('返回编辑')
  await app.tap('发送')
  await app.tap('继续发送')
  await app.at(conversation)
  // Three lines were on the page and two are sent, since the repeated name was dropped. Title,
  // intro and example travel on the first entry alone.
  expect(app.sentTo('chat_msg/add').map(({ content }) => content)).toEqual([
    [
      { type: 'text', content: '山有木兮', uid: 1, title: '#接龙', intro: '', example: '名字' },
      { type: 'text', content: '我妹妹', uid: 1 },
    ],
  ])
  await vi.waitFor(() => expect(rows().at(-1)).toMatch(/#接龙例 名字1\. 山有木兮2\. 我妹妹/))
})

test('after a lost answer a new list is sent again only if the user says so', async () => {
  const app = await openPages([conversation, start])
  loseReply('chat_msg/add')
  await app.tap('发送')
  await app.see('网络异常，请检查网络')
  await pause()
  for (const text of ['发送', '取消']) await app.tap(text)
  await settle()
  // Cancelling the question must leave the count at the one request whose answer was lost; the
  // confirmation below is what lets the page send and close.
  expect(app.sentTo('chat_msg/add')).toHaveLength(1)
  for (const text of ['发送', '再次提交']) await app.tap(text)
  await app.at(conversation)
})

test('what a late list fills in is no reason to ask before leaving', async () => {
  const app = await openPages([conversation])
  const { openPage } = await import('@/kit/pages')
  // The reply has to be held before the page opens, because opening it is what asks for the list.
  // The tap on send therefore happens while the lines are still missing.
  const late = holdReply('chat_msg/detail')
  await openPage('pages/chat/groupChat/longJoin', { gid: clubId, lid: runRelayId })
  await app.tap('发送')
  await late.deliver()
  await vi.waitFor(() => expect(fieldNamed('第5行')).toBeTruthy())
  // Going back must lead straight to the conversation: no tap on a confirmation follows, so a
  // question about unsaved changes would fail the test.
  app.back()
  await app.at(conversation)
})

test('a continuation sends only what changed, and keeps it through a refusal', async () => {
  const app = await openPages([conversation, join], { as: member })
  await app.see('由山有木兮发起接龙，参与接龙目前共4人')
  expect(shown('input').map(field => field.getAttribute('aria-label'))).toEqual(['第2行', '第5行'])
  await write(2, '小满 5分')
  nextCall('chat_msg/add', { code: 403, msg: '服务繁忙' })
  await app.tap('发送')
  await app.see('服务繁忙')
  await pause()
  await app.tap('发送')
  await app.at(conversation)
  const header = { title: '#接龙 周六环海 10 公里', intro: '六点半才村码头出发', example: '名字 配速' }
  expect(app.sentTo('chat_msg/add').at(-1)).toMatchObject({
    source_id: runRelayId,
    title: header.title,
    content: [
      { content: '小满 5分', uid: 3, edit_index: 1, ...header },
      { content: '周小满', uid: 3 },
    ],
  })
  expect(latestLines()).toEqual(['木兮 6分', '小满 5分', '小鹿 5分', '苏念 7分', '周小满'])
})

// The member's second line stands right behind the first. If the first deletion did reach the
// list, repeating it with the same index would remove the line that has moved up, so the second
// tap has to compare with the current list.
test('after a lost answer the next tap deletes no second line', async () => {
  const prepare = () => relays.all.at(-1)!.lines.splice(2, 0, { uid: 3, content: '小满的妹妹' })
  const app = await openPages([conversation, join], { as: member, prepare })
  await app.press('删除第2行')
  expect(fieldNamed('第3行').value).toBe('小满的妹妹')
  nextCall('chat_msg/add', { code: 403, ...lostAnswer })
  await app.tap('发送')
  await app.see('网络异常，请检查网络')
  await app.tap('发送')
  await app.at(conversation)
  expect(latestLines()).toEqual(['木兮 6分', '小满的妹妹', '小鹿 5分', '苏念 7分', '周小满'])
})

// "小明→小满" is a loaded line that was changed, "-小明" one that was deleted, "+小明" a new one.
test.each([
  ['a changed line and a new one in its old words', '小明→小明妈妈 +小明', '小明', 'edit 0 小明妈妈, 小明'],
  ['the same after a lost answer', '小明→小明妈妈 +小明', '小明妈妈 小明', ''],
  ['a deleted line that was written again', '-小明 +小明', '小明', 'delete 0, 小明'],
  ['a line in the words of one that is deleted', '小明→小红 -小红', '小明 小红', 'edit 0 小红, delete 1'],
  ['the same after a lost answer', '小明→小红 -小红', '小红', ''],
  ['a line in the words of another, which the question has dropped', '小明→小红 小红', '小明 小红', 'edit 0 小红'],
  ['two equal lines that were deleted', '-小明 小红 -小明', '小明 小红 小明', 'delete 0, delete 2'],
])('%s: %s', (_, page, host, expected) => {
  // Turns the notation into page lines. "小明→小红" is loaded as 小明 and then marked as edited to 小红; a
  // word without any sign is a loaded line left alone. The position in the row serves as the
  // loaded index, so new lines must come last.
  const lines = page.split(' ').map((line, position) => {
    if (line.startsWith('+')) return newLine(line.slice(1), 3)
    const [loaded = '', edited] = line.replace('-', '').split('→')
    const made = loadedLine({ type: 'text', content: loaded, uid: 3 }, position)
    return { ...made, content: edited ?? loaded, isEdited: !!edited, isDeleted: line.startsWith('-') }
  })
  // New lines have no loaded entry and drop out here, which leaves the list as it was when the
  // page got it. The third column of the table is the list as it stands now.
  const loaded = lines.flatMap(line => line.loaded?.entry ?? [])
  const current = host.split(' ').map(content => ({ type: 'text' as const, content, uid: 3 }))
  // Duplicates go first, then whatever the current list already contains, and the remainder
  // becomes entries. With 小明 loaded, 小明妈妈 and 小明 on the page and both in the current list, nothing
  // is left to send.
  const sent = changedEntries(
    stillToSend(withoutDuplicates(lines), { loaded, current }, ({ uid }) => uid === 3),
    { title: '', intro: '', example: '' },
  )
  // Index 0 is a valid target, so both indexes are compared with undefined instead of being tested
  // for truth.
  const named = sent.map(({ content, edit_index, del_index }) => {
    if (del_index !== undefined) return `delete ${del_index}`
    return edit_index === undefined ? content : `edit ${edit_index} ${content}`
  })
  expect(named.join(', ')).toBe(expected)
})

test('a line is found again after somebody has deleted an earlier one', async () => {
  const latest = () => relays.all.at(-1)!
  const prepare = () => latest().lines.push({ uid: 3, content: '小满的妹妹' }, { uid: 3, content: '小满的哥哥' })
  const app = await openPages([conversation, join], { as: member, prepare })
  await app.press('删除第5行')
  // The deleted line was loaded at index 4. Once the first line is gone it is at index 3, and
  // index 4 holds 小满的哥哥, which the old index would wrongly delete.
  latest().lines.shift()
  await app.tap('发送')
  await app.at(conversation)
  expect(latestLines()).toEqual(['小满 5分半', '小鹿 5分', '苏念 7分', '小满的哥哥', '周小满'])
})

test('a list that comes back without lines keeps its title on the card', async () => {
  const app = await openPages([conversation, join], { prepare: () => relays.all.at(-1)!.lines.splice(1) })
  await app.press('删除第2行')
  await app.press('删除第1行')
  await app.tap('发送')
  // With no lines left to carry the header, the card must still show the title next to an empty
  // list.
  await vi.waitFor(() => expect(lastCard(clubId)).toMatch(/周六环海.*list\\":\[\]/))
})

test('a late reply sends the card to its own group, not to the one that is open by then', async () => {
  const app = await openPages([conversation, start])
  await app.type('可填写接龙标题', '迟到的接龙')
  const reply = holdReply('chat_msg/add')
  await app.tap('发送')
  // Waits until the sandbox has processed the request while its reply is still held, so the user
  // leaves between the two.
  await reply.handled
  app.back()
  await app.tap('离开')
  await app.at(conversation)
  await app.open('chat/groupChat/chat?id=10001')
  await reply.deliver()
  await vi.waitFor(() => expect(lastCard(clubId)).toContain('迟到的接龙'))
  // Gives a misdirected card time to arrive; without the wait the negative check could pass too
  // early.
  await settle()
  expect(lastCard('10001')).not.toContain('迟到的接龙')
  await app.at('chat/groupChat/chat?id=10001')
})

test('a success without the list is reported, and the lines stay', async () => {
  const app = await openPages([conversation, start])
  // Code 200 without any data must count as a failure, so the page stays open with its text.
  nextCall('chat_msg/add', { code: 200 })
  await app.tap('发送')
  await app.see('网络异常，请检查网络')
  expect(fieldNamed('第1行').value).toBe('山有木兮')
})
