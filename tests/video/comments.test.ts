import { screen, within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { comments, threadOf } from '../../sandbox/areas/video/comments'
import { pause, settle } from '../support/app'
import { holdReply } from '../support/holdReply'
import { loseReply, refuseOnce } from '../support/presets'
import { named } from '../support/screen'
import { declineSecondTry } from '../support/steps'
import { first, openFeed, playing, rowButton, second, swipeUp, tapInRow, videoTitled } from './support'

const hint = '给你一个热评的机会~'
const rows = () => [...document.querySelectorAll<HTMLElement>('.van-popup [data-block] > article')]
const repliesOf = (row: HTMLElement) => [...row.querySelectorAll('article')]
const textOf = (row: Element) => row.querySelector('p + p')!
const atHost = (content: string) => comments.filter(comment => comment.content === content)

async function openComments() {
  const app = await openFeed()
  await tapInRow('评论')
  await vi.waitFor(() => expect(rows()).toHaveLength(20))
  async function send(text: string, placeholder = hint) {
    await app.type(placeholder, text)
    await app.tap('发送')
  }
  async function replyTo(row: HTMLElement, text: string) {
    await pause()
    await user.click(textOf(row))
    await send(text, `回复@${row.querySelector('span')!.textContent}`)
    await vi.waitFor(() => expect(textOf(repliesOf(row)[0]!).textContent).toBe(text))
  }
  return { ...app, send, replyTo }
}

test('a new comment stands on top and is counted, and the pages that it shifts bring no row twice', async () => {
  const { send, see, scrollDown } = await openComments()
  await send('真甜')
  await see('48条评论')
  expect(rows()[0]!.textContent).toMatch(/山有木兮.*刚刚.*真甜/)
  expect(rowButton('评论').textContent).toContain('48')
  expect(document.activeElement).not.toBe(screen.getByPlaceholderText(hint))
  await vi.waitFor(async () => {
    await scrollDown()
    expect(rows()).toHaveLength(48)
  })
  expect(playing()).toEqual([first])
})

test('replies load page by page, and a failed page is asked for again', async () => {
  const { tap } = await openComments()
  await tap('展开/收起26条回复')
  await vi.waitFor(() => expect(repliesOf(rows()[0]!)).toHaveLength(20))
  refuseOnce('video/getVideoCommentsListById', '操作失败')
  await tap('点击查看更多')
  await tap('加载失败，点击重试')
  await vi.waitFor(() => expect(repliesOf(rows()[0]!)).toHaveLength(26))
})

test('a reply stands on top of replies that were never loaded, were closed again, or belong to a new comment', async () => {
  const { tap, send, see, replyTo } = await openComments()
  await replyTo(rows()[0]!, '第一条回复')
  await vi.waitFor(() => expect(repliesOf(rows()[0]!)).toHaveLength(20))
  await tap('展开/收起27条回复')
  await replyTo(rows()[0]!, '第二条回复')

  await pause()
  await send('新评论')
  await see('48条评论')
  await replyTo(rows()[0]!, '自己补一句')
  await see('展开/收起1条回复')
  expect(atHost('自己补一句')[0]!.parentId).toBe(atHost('新评论')[0]!.id)
})

test('a refused comment says why and stays in the field; a slow one is sent once', async () => {
  const { send, see } = await openComments()
  refuseOnce('video/addComment', '操作失败')
  await send('真甜')
  await see('操作失败')
  await pause()
  const slow = holdReply('video/addComment')
  await user.click(await see('发送'))
  await pause()
  await user.click(await see('发送'))
  await slow.deliver()
  await see('48条评论')
  expect(atHost('真甜')).toHaveLength(1)
})

test('a comment whose answer was lost shows, and is sent again only if the user says so', async () => {
  const { send, see, press, back } = await openComments()
  loseReply('video/addComment')
  await send('真甜')
  await see('真甜')
  await pause()
  await user.click(textOf(rows()[0]!)) // by mistake
  await press('取消回复')
  back()
  await tapInRow('评论')
  await declineSecondTry('发送')
  expect(atHost('真甜')).toHaveLength(1)
})

test('a reply whose answer was lost shows among the replies', async () => {
  const { replyTo } = await openComments()
  loseReply('video/addComment')
  await replyTo(rows()[0]!, '同问')
})

test('a comment that was typed outlasts the closing of its panel, which then loads its comments again', async () => {
  const { back, type, see, gone, sentTo } = await openComments()
  await type(hint, '还没写完的话')
  back()
  await gone('发送')
  await tapInRow('评论')
  await see('发送')
  expect(screen.getByPlaceholderText<HTMLInputElement>(hint).value).toBe('还没写完的话')
  expect(sentTo('video/getVideoCommentsListById')).toHaveLength(2)
})

test("late comments of one video don't land in the panel of the next", async () => {
  const { press, type } = await openFeed()
  const late = holdReply('video/getVideoCommentsListById')
  await tapInRow('评论')
  await type(hint, '没发出去的话')
  await press('关闭')
  await swipeUp()
  await tapInRow('评论')
  await late.deliver()
  await settle()
  expect(rows().map(row => textOf(row).textContent)).toEqual(threadOf(videoTitled(second).id).map(one => one.content))
  expect(screen.getByPlaceholderText<HTMLInputElement>(hint).value).toBe('')
})

test("a comment's like whose answer was lost isn't undone by the next tap", async () => {
  const { see } = await openComments()
  const like = within(rows()[1]!).getByRole('button', { name: named('赞这条评论') })
  const stored = threadOf(videoTitled(first).id)[1]!
  const before = stored.likedBy.length
  loseReply('video/likeVideoComment')
  await user.click(like)
  await see('网络异常，请检查网络')
  for (const count of [before + 1, before]) {
    await user.click(like)
    await vi.waitFor(() => expect(Number(like.textContent)).toBe(count))
    expect(stored.likedBy).toHaveLength(count)
  }
})
