/*
 * Drives the feed of moments: its cards, likes, comments, deletions, news and cover. Tests start
 * from openFeed, which can take a step that changes the sandbox's stores, and find a card by the
 * text of its moment. What follows is read from the card, the address, the toasts, the recorded
 * requests or the stores. nextCall refuses a request, loseReply lets the host act but drops its
 * answer, and holdReply keeps the answer back until deliver; they are set before the request they
 * are meant for.
 */
import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { covers, moments, reactions } from '../../../sandbox/areas/chat/moments/store'
import { isAt } from '../../support/address'
import { isShown, pause, settle, toasts } from '../../support/app'
import { holdReply } from '../../support/holdReply'
import { longPress } from '../../support/longPress'
import { photos } from '../../support/pictures'
import { loseReply, nextCall } from '../../support/presets'
import { declineSecondTry } from '../../support/steps'
import { articles, card, commentsSaying, field, fromBubble, garden, inCard } from './support'
import { openFeed, own, stored } from './support'

describe('cards', () => {
  test('the feed holds the user’s and his friends’ moments; a long text unfolds without opening its moment', async () => {
    const { tap, gone, sentTo, scrollDown } = await openFeed()
    expect(card('盘点完毕')).toBeUndefined()
    expect(card(garden).textContent).toContain('林间小鹿回复周小满：就是那一包')
    await tap('...全文')
    await gone('...全文')
    await scrollDown()
    await settle()
    // Settling first gives a request for a second page the time to show up, so the single entry
    // means that scrolling asked for none.
    expect(sentTo('chat_moments/index')).toEqual([{ page: '1' }])
    await tap(garden)
    await isAt(`find/momentsDetail/momentsDetail?id=${stored(garden).id}`)
  })

  test('a moment that can’t be read loses that part, and the others stand', async () => {
    const { see } = await openFeed(() => {
      // One moment gets a value of cut-off JSON, the other an empty list of pictures and no text.
      // Both must still count among the ten cards.
      Object.assign(stored(own), { source: 'page', value: '{"id":' })
      Object.assign(stored('第一次发朋友圈，大家好呀'), { source: 'image', value: '[]', content: null })
    })
    await see(own)
    expect(articles()).toHaveLength(10)
    expect(document.body.textContent).not.toMatch(/null|undefined/)
  })

  test.each([
    ['mall_goods-1-2', 'template/goodsDetails/goodsDetails?id=1'],
    ['pin_goods-1-2-{"pinId":1}', 'ypjz/goodsDetails?id=1&pinId=1'],
  ])('goods shared as %s bind their code and open their own page', async (code, address) => {
    // The value holds the goods' id before the comma and the share code after it. In the second
    // case the JSON at the end of the code also supplies pinId=1 for the address.
    await openFeed(() => Object.assign(stored(garden), { source: 'goods', value: `1,${code}` }))
    await user.click(card(garden).querySelector('button.bg-subtle')!)
    await isAt(address)
    expect(JSON.parse(localStorage.shareCodeNew).code).toBe(code)
  })

  test('an author who has left is reported in the host’s words, not as a network failure', async () => {
    await openFeed()
    nextCall('im/genAccount', { code: 403, msg: '用户已注销' })
    await user.click(inCard(garden, '林间小鹿的名片'))
    await settle()
    expect(toasts()).toEqual(['用户已注销'])
  })

  test('goods whose code doesn’t bind open nothing; a headline, a video, a place and an avatar open theirs', async () => {
    const { tap, asked, back, press } = await openFeed()
    nextCall('share/bind', { code: 403, msg: '操作失败' })
    await user.click(card('回购第三次').querySelector('button.bg-subtle')!)
    await tap('大理古城')
    await settle()
    // One check serves both clicks: the goods whose code was refused opened no page, and the place
    // went out as a showPlace request instead of a change of address.
    await isAt('find/moments/moments')
    expect(asked.at(-1)).toMatchObject({ kind: 'showPlace', fields: { latitude: 25.6934, longitude: 100.1622 } })

    const video = `${location.origin}/files/film/teapot_wide_6.mp4?w=640&h=360`
    // These three are found on the feed, so each round has to return there and settle before the
    // next one starts.
    for (const [open, address] of [
      [() => tap('头条'), 'notice/rich?id=1'],
      [() => user.click(inCard('老白茶', '播放视频')), `feedback/playVideo?url=${video}&isShare=true`],
      [() => press('林间小鹿的名片'), 'chat/mail/userinfo?imAccount=users_2'],
    ] as const) {
      await open()
      await isAt(address)
      back()
      await isAt('find/moments/moments')
      await settle()
    }
  })

  test('the viewer’s menu saves or forwards the picture that was pressed', async () => {
    const { answers, asked, see, tap, gone } = await openFeed()
    const fetched = vi.spyOn(globalThis, 'fetch')
    // The viewer's scripted answer: entry is an index into its menu, so 1 means 保存, and at is the
    // picture on view when the menu was used. The viewer opens on the second picture (at 1) but
    // answers with 4, so the fifth must be saved, not the one that was clicked.
    answers.preview = { entry: 1, at: 4 }
    await user.click(inCard(garden, '查看第2张图片'))
    await see('已保存到相册')
    expect(asked.find(({ kind }) => kind === 'preview')!.fields).toMatchObject({ at: 1, menu: ['转发', '保存'] })
    expect(fetched.mock.lastCall![0]).toMatch(/cherry-blossom\.png$/)

    // Entry 0 is 转发, for the first picture this time.
    answers.preview = { entry: 0, at: 0 }
    await user.click(inCard(garden, '查看第1张图片'))
    await see('澄岫好友')
    await gone('微信好友')
    await tap('澄岫朋友圈')
    await vi.waitFor(() => expect(location.hash).toContain('add-moment?posterUrl=blob'))
  })
})

describe('likes', () => {
  const likers = () => card(garden).querySelector('[aria-label=赞过的人]')!.parentElement!.textContent.trim()

  test('a like shows at once, is sent once however often it is tapped, and can be taken back', async () => {
    const { sentTo } = await openFeed()
    const held = holdReply('chat_moments/likeUpdate')
    await fromBubble(garden, '赞')
    // The bubble already offers 取消 although the reply is still held, which shows that the like
    // appears at once. This tap sends nothing and doesn't undo the like; the one after the
    // delivery does.
    await fromBubble(garden, '取消')
    await held.deliver()
    expect(sentTo('chat_moments/likeUpdate')).toHaveLength(1)
    expect(likers()).toBe('周小满、阿岚的茶室、青禾、山有木兮')
    await fromBubble(garden, '取消')
    await vi.waitFor(() => expect(likers()).toBe('周小满、阿岚的茶室、青禾'))
  })

  test('a refused like is put back; after a lost reply the card shows what the host has', async () => {
    const { see } = await openFeed()
    nextCall('chat_moments/likeUpdate', { code: 403, msg: '操作失败' })
    await fromBubble(garden, '赞')
    await see('操作失败')
    loseReply('chat_moments/likeUpdate')
    // 赞 can be tapped again because the refused like was taken off the card. This time the host
    // stores the like, so the card must show it although no reply came.
    await fromBubble(garden, '赞')
    await vi.waitFor(() => expect(likers()).toContain('山有木兮'))
    nextCall('chat_moments/likeUpdate', { does: 'noCode' })
    await fromBubble(garden, '取消')
    await vi.waitFor(() => expect(likers()).not.toContain('山有木兮'))
  })

  test('a like on another phone is kept, and shown when the feed returns', async () => {
    const { sentTo, tap, back } = await openFeed()
    const like = (userId: number) =>
      reactions.add({ type: 'like', momentId: stored(garden).id, userId, content: '', at: Date.now(), isRead: false })
    // Written straight into the store, the like is unknown to the card, which therefore still
    // offers 赞. The tap must show the like without sending a likeUpdate, as the host has it
    // already.
    like(1)
    await fromBubble(garden, '赞')
    await vi.waitFor(() => expect(likers()).toContain('山有木兮'))
    await settle()
    expect(sentTo('chat_moments/likeUpdate')).toEqual([])

    await tap(garden)
    await isAt(`find/momentsDetail/momentsDetail?id=${stored(garden).id}`)
    like(7)
    back()
    // The three original names, the user's own like and that of user 7 make five.
    await vi.waitFor(() => expect(likers().split('、')).toHaveLength(5))
  })

  test('a like that is sent after its page has closed is shown on the feed below', async () => {
    const { tap, back, sentTo } = await openFeed()
    await tap(garden)
    await isAt(`find/momentsDetail/momentsDetail?id=${stored(garden).id}`)
    // The detail page asks for chat_moments/show when it opens. Letting that finish first makes
    // the hold below catch the request that the like causes.
    await settle()
    const held = holdReply('chat_moments/show')
    await fromBubble(garden, '赞')
    await held.handled
    back()
    await isAt('find/moments/moments')
    await settle()
    // The like waits for the held answer, so up to here it is neither sent nor shown. Delivering
    // the answer must carry it through, even though the page where it was tapped has closed.
    expect([sentTo('chat_moments/likeUpdate').length, likers()]).toEqual([0, '周小满、阿岚的茶室、青禾'])
    await held.deliver()
    await vi.waitFor(() => expect(likers()).toBe('周小满、阿岚的茶室、青禾、山有木兮'))
  })
})

describe('comments', () => {
  test('an answer names its comment, takes emoji, and stays in the box until the host has it', async () => {
    const { tap, type, see, press, sentTo } = await openFeed()
    await tap('向日葵是我给的种子吧')
    await type('回复周小满', '也给我一包')
    await press('表情')
    await tap('😍')
    nextCall('chat_moments/commentSubmit', { code: 403, msg: '操作失败' })
    await tap('发送')
    await see('操作失败')
    // A refusal leaves both the typed text and the emoji in the box, so the second 发送 needs no
    // typing.
    expect(field('回复周小满').value).toBe('也给我一包😍')
    await pause()
    await tap('发送')
    await vi.waitFor(() => expect(card(garden).textContent).toContain('山有木兮回复周小满：也给我一包😍'))
    // Entry 0 is the refused attempt, entry 1 the one that went through. parent_id ties the answer
    // to the tapped comment, and ids travel as strings.
    expect(sentTo('chat_moments/commentSubmit')[1]).toEqual({
      id: String(stored(garden).id),
      content: '也给我一包😍',
      parent_id: String(commentsSaying('向日葵是我给的种子吧')[0]!.id),
    })
  })

  test('a comment whose reply was lost shows, and is sent again only if the user says so', async () => {
    const { type, tap, see, back } = await openFeed()
    await fromBubble(garden, '评论')
    await type('评论', '真好看')
    loseReply('chat_moments/commentSubmit')
    await tap('发送')
    await see('真好看')
    await back()
    await fromBubble(garden, '评论')
    await declineSecondTry('发送')
    // The host stored the comment although its reply was lost. Declining the second try must
    // therefore leave one copy, not two.
    expect(commentsSaying('真好看')).toHaveLength(1)
  })

  test('a half-written answer outlasts a look at another comment', async () => {
    const { tap, type, see, back } = await openFeed()
    await tap('向日葵是我给的种子吧')
    await type('回复周小满', '也给我一包')
    await back()
    await tap('就是那一包，全活了')
    await see('发送')
    // Drafts belong to the comment they answer: another comment's box starts empty, and the first
    // one has its text back when reopened.
    expect(field('回复林间小鹿').value).toBe('')
    await back()
    await tap('向日葵是我给的种子吧')
    expect(field('回复周小满').value).toBe('也给我一包')
  })

  test('the back key closes a comment’s menu, not its page', async () => {
    const { see, gone, tap, back } = await openFeed()
    await tap(own)
    const detail = `find/momentsDetail/momentsDetail?id=${stored(own).id}`
    await isAt(detail)
    await settle()
    await longPress(await see('下次带上我'))
    back()
    await gone('复制')
    // A page change set off by the same key press would come late, so the address is checked after
    // things have settled.
    await settle()
    await isAt(detail)
  })

  test('the user’s own comment isn’t answered, and only it can be deleted', async () => {
    const { tap, see, gone, press, asked } = await openFeed()
    const menu = () => screen.getAllByRole('menuitem').map(entry => entry.textContent.trim())
    await longPress(await see('下次带上我'))
    expect(menu()).toEqual(['复制'])
    await press('复制', 'menuitem')
    expect(asked.at(-1)).toEqual({ kind: 'copy', fields: { text: '下次带上我' } })

    await tap('六点四十，冻得手抖')
    // A tap on the user's own comment opens no box for an answer, whereas the long press below
    // offers to delete it.
    expect(screen.queryByPlaceholderText(/^回复/)).toBeNull()
    await longPress(await see('六点四十，冻得手抖'))
    await press('删除', 'menuitem')
    await see('确认删除这条评论吗')
    await tap('确定')
    await gone('六点四十，冻得手抖')
  })
})

test('a deletion removes the moment that was meant, also after the feed has moved; a refused one leaves it', async () => {
  const { tap, see, gone, type } = await openFeed()
  nextCall('chat_moments/delete', { code: 403, msg: '操作失败' })
  await user.click(inCard(own, '删除'))
  await tap('确定')
  await see('删除失败')

  const held = holdReply('chat_moments/delete')
  // Copied while the store still has the moment, because the deletion below takes it out and it is
  // put back afterwards.
  const meant = { ...stored(own) }
  await user.click(inCard(own, '删除'))
  await tap('确定')
  await held.handled
  // The host still lists it, one row further down.
  moments.add(meant)
  // Clearing the id keeps the new moment from sharing the one of the moment it is copied from.
  moments.add({ ...stored(garden), id: undefined, content: '刚发的', at: Date.now() })
  await fromBubble(garden, '评论')
  await type('评论', '好')
  // Sending a comment brings the feed up to date, so the new moment appears on top and the others
  // move down while the deletion is still unanswered. If the card were then removed by its old
  // position, a neighbour would go instead; own has to vanish and garden has to stay.
  await tap('发送')
  await see('刚发的')
  await held.deliver()
  await gone(own)
  await see(garden)
})

test('the bar counts the news and leads to them; each shows its moment and opens it', async () => {
  const { tap, see, scrollDown, sentTo } = await openFeed(() => {
    const { id: momentId } = stored('周五晚上一起来听')
    // This unread comment brings the count in the bar to four.
    reactions.add({ type: 'comment', momentId, userId: 2, content: '一定来', at: Date.now(), isRead: false })
  })
  await tap('4条新消息')
  await see('周五晚上一起来听')
  // The news row of a video shows a still frame, which the storage service cuts out when the
  // address carries this parameter.
  expect(card('美得不像话').querySelector('img[src*="&x-oss-process=video/snapshot"]')).not.toBeNull()
  await tap('下次带上我')
  await isAt(`find/momentsDetail/momentsDetail?id=${stored(own).id}`)
  await pause()
  await scrollDown()
  await settle()
  // Opening the moment asks for it once, and scrolling on its page must not ask again.
  expect(sentTo('chat_moments/show')).toHaveLength(1)
})

test('a new cover is cropped, uploaded and saved; a refused upload saves nothing', async () => {
  const { press, tap, see, answers, asked, sentTo } = await openFeed()
  answers.choose = photos('hill')
  async function changeCover() {
    await press('更换封面')
    await tap('从相册选择')
  }
  nextCall('ali_yun_img_upload/upload', { code: 403, msg: '操作失败' })
  await changeCover()
  await see('修改失败')
  // The upload comes before the saving, so a refused upload must not reach the setting request,
  // which would store a cover that doesn't exist.
  expect(sentTo('chat_moments/setting')).toEqual([])

  await changeCover()
  await vi.waitFor(() => expect(screen.getByAltText('封面').getAttribute('src')).toMatch(/\/uploads\/\d+\.png$/))
  // The store keeps the path without a leading slash, while the picture's address has one in front
  // of uploads.
  expect(covers.get(1)!.path).toMatch(/^uploads\//)
  expect(asked.findLast(({ kind }) => kind === 'choose')!.fields).toMatchObject({ count: 1, crop: 4 / 3 })
})

test('a deletion without an answer is told on its own page, not on the one that the user has opened since', async () => {
  const { see, back } = await openFeed()
  await user.click(inCard(own, '删除'))
  loseReply('chat_moments/delete')
  // After a deletion without an answer the feed reads its list again. Holding that reading delays
  // the notice until the user has moved on to another page.
  const held = holdReply('chat_moments/index')
  await user.click(await see('确定'))
  await held.handled
  const { openPage } = await import('@/kit/pages')
  await openPage('pages/template/contact/contact')
  await see('联系我们')
  await held.deliver()
  await settle()
  // Texts of pages that lie underneath may still be in the document, so just those on show are
  // counted. The notice has to wait on the feed, where it is seen after going back.
  expect(screen.queryAllByText(/列表已更新/).filter(isShown)).toEqual([])
  back()
  await see(/列表已更新/)
})
