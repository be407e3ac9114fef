/*
 * Checks the page of kept messages: sending them on, deleting, searching, filtering, editing and
 * the viewer of merged records. openFavourites logs in and waits for a card of the first page, so
 * the tests start from a loaded list. What they did is then read from the screen, from the
 * requests in `sentTo`, from what the phone was asked for in `asked`, or from the records of the
 * sandbox. Since these records are the server's side, changing them directly plays the part of
 * another phone.
 */
import { fireEvent, screen, within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { everyKindBundleId } from '../../../sandbox/areas/chat/favourites/seed'
import { favourites } from '../../../sandbox/areas/chat/records'
import { isShown, openApp, pause, restartApp, settle, shopper } from '../../support/app'
import { keepLocalFiles } from '../../support/localFiles'
import { nextCall } from '../../support/presets'
import { delivered, location } from '../conversation/support'

/**
 * Pages beneath the top one stay in the document, so hidden cards are left out here and in cardOf.
 */
const cards = () => screen.queryAllByRole('article').filter(isShown)
const cardOf = (text: string | RegExp) => screen.getAllByText(text).find(isShown)!.closest('article')!

async function openFavourites() {
  const app = await openApp('#/pages/chat/collect/collect', { as: shopper })
  await app.see('莫催茶室')
  return { ...app, pressIcon: (card: HTMLElement, name: string) => user.click(within(card).getByLabelText(name)) }
}

// Each row names a kept kind, a text by which its card is found, and the part of the chat element
// that must arrive. A location, for example, has to keep its coordinates and not turn into plain
// text.
test.each([
  ['text', /老白茶的煮法/, { payload: { text: expect.stringContaining('老白茶') } }],
  ['location', '莫催茶室', { payload: { description: '莫催茶室', latitude: 25.6671, longitude: 100.1452 } }],
  ['file', '苍山徒步路线.txt', { payload: { fileName: '苍山徒步路线.txt', fileUrl: expect.stringMatching(/^http/) } }],
  ['merged record', /的聊天记录$/, { payload: { data: 'merge', description: String(everyKindBundleId) } }],
])('a kept %s is sent again as what it was', async (_, text, element) => {
  const app = await openFavourites()
  keepLocalFiles()
  await app.pressIcon(cardOf(text), '转发')
  await app.tap('唐小糖')
  await app.tap('发送')
  await app.see('已发送')
  // Takes the newest message that users_1 has sent to this friend and compares just the listed
  // fields.
  expect(delivered('users_1451', 'users_1').at(-1)!.element).toMatchObject(element)
})

test('a voice and a file that can’t be downloaded open no picker', async () => {
  const app = await openFavourites()
  await app.pressIcon(cardOf('00:06'), '转发')
  await app.see('语音消息不能转发')
  // The connection is cut after the list has loaded, so that only the download of the file fails.
  // The address must still be that of the list, which shows that no picker was opened.
  app.net.down = true
  await app.pressIcon(cardOf('苍山徒步路线.txt'), '转发')
  await app.see('转发失败')
  expect(location()).toBe('#/pages/chat/collect/collect')
})

test('the icon asks before it deletes, a refusal keeps the card, and the next page skips nothing', async () => {
  const app = await openFavourites()
  nextCall('chat_collect/delete', { code: 403, msg: '删除失败' })
  // Runs the same steps twice. The first round meets the refusal, and the second can find the card
  // again only because it was kept; then the deletion succeeds.
  for (const outcome of [() => app.see('删除失败'), () => app.gone('莫催茶室')]) {
    await app.pressIcon(cardOf('莫催茶室'), '删除')
    await app.see('确认删除这条收藏')
    await app.tap('确定')
    await outcome()
  }
  await app.scrollDown()
  // The first page holds ten cards, and one deletion moves the rest up by one place. Asking for
  // the second page by its old position would skip a card and end with 10 in place of 11.
  await vi.waitFor(() => expect(cards()).toHaveLength(11))
})

test('a search waits for the last letter; what is deleted there leaves the main list too', async () => {
  const app = await openFavourites()
  await app.tap('搜索')
  const field = screen.getByPlaceholderText('搜索')
  // The three inputs follow each other without a wait, so `w` and `wi` must not lead to requests
  // of their own.
  for (const value of ['w', 'wi', 'wifi']) fireEvent.input(field, { target: { value } })
  fireEvent.contextMenu(await app.see(/WiFi/))
  await app.press('删除', 'menuitem')
  await app.see('没有找到相关收藏')
  await app.tap('取消')
  // Ten cards less the one deleted in the search. The requests below also show that the main list
  // was not loaded anew for this: its empty keyword was sent once.
  expect(cards()).toHaveLength(9)
  expect(app.sentTo('chat_collect/index').map(({ keyword }) => keyword)).toEqual(['', 'wifi'])
})

test('a filter lists its type without icons, and a kept file has a detail', async () => {
  const app = await openFavourites()
  await app.tap('文件')
  await vi.waitFor(() => expect(cards()).toHaveLength(1))
  expect(within(cards()[0]!).queryByLabelText('转发')).toBeNull()
  await app.tap('周小满')
  await vi.waitFor(() => expect(location()).toContain('detail1'))
  await app.tap('苍山徒步路线.txt')
  await vi.waitFor(() => expect(app.asked.at(-1)?.kind).toBe('openDocument'))
})

test('the editor keeps the text after a refusal, and its save shows in the list', async () => {
  const app = await openFavourites()
  await (await import('@/kit/pages')).openPage('pages/chat/collect/edit', { id: 1 })
  const field = await vi.waitFor(() => screen.getByLabelText('收藏内容'))
  await user.clear(field)
  // An emptied text can't be saved, so the button has to be disabled until something is typed.
  expect(await app.see('完成')).toHaveProperty('disabled', true)
  await user.type(field, '小火三分钟')
  nextCall('chat_collect/update', { code: 403, msg: '保存失败' })
  await app.tap('完成')
  await app.see('保存失败')
  await pause()
  await app.tap('完成')
  await app.see('已保存')
  await app.see('小火三分钟')
  // The save changes the text but keeps the nickname of the one who wrote the message.
  expect(favourites.get(1)!.content).toMatchObject([{ content: '小火三分钟', nickname: '阿岚的茶室' }])
})

test('an edited text is still there after the phone has ended the app', async () => {
  await openFavourites()
  await (await import('@/kit/pages')).openPage('pages/chat/collect/edit', { id: 1 })
  const field = () => vi.waitFor(() => screen.getByLabelText<HTMLTextAreaElement>('收藏内容'))
  await user.type(await field(), '，小火')
  await restartApp()
  // Nothing was saved before the restart, so the addition can only come from a draft kept on the
  // phone.
  expect((await field()).value).toContain('，小火')
})

test('an edit on another phone is not replaced without a question', async () => {
  const app = await openFavourites()
  await (await import('@/kit/pages')).openPage('pages/chat/collect/edit', { id: 1 })
  await user.type(await vi.waitFor(() => screen.getByLabelText('收藏内容')), '，小火')
  const { content } = favourites.get(1)!
  // Changes the record behind the open editor. 完成 must then show the other text and ask, and 取消
  // must end it without an update being sent.
  favourites.get(1)!.content = [{ ...content[0]!, content: '改用大火' }]
  await app.tap('完成')
  await app.see('改用大火')
  await app.tap('取消')
  await settle()
  expect(app.sentTo('chat_collect/update')).toEqual([])
})

test('a merged record opens in its viewer, with voices, escaped cards and a nested record', async () => {
  const app = await openFavourites()
  await app.tap(/的聊天记录$/)
  await app.see('感通寺停车场')
  await app.tap('00:05')
  await settle()
  expect(app.asked.at(-1)).toMatchObject({ kind: 'startPlayback', fields: { src: expect.stringContaining('voice-5') } })
  await app.gone('早餐我请')
  await app.tap('群聊的聊天记录')
  await app.see('记得带雨衣')
  app.back()
  // The text of the shared card is read from the record, so the test does not depend on its
  // wording.
  await app.tap(favourites.find(({ source }) => source === 'share')!.content[0]!.content)
  await vi.waitFor(() => expect(location()).toContain('goodsDetails?id='))
})
