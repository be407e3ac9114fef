import { screen, within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { faultOf } from '@/areas/reading/stories/submission'
import { comments, commentsOn } from '../../sandbox/areas/reading/comments/tables'
import { submissionsCard } from '../../sandbox/areas/reading/stories/panel'
import { stories, submissions } from '../../sandbox/areas/reading/stories/tables'
import { categories } from '../../sandbox/areas/reading/stories/texts'
import { isAt } from '../support/address'
import { isShown, openApp, pause, restartApp, settle, shopper } from '../support/app'
import { holdReply } from '../support/holdReply'
import { holdUploads, photos } from '../support/pictures'
import { loseReply, refuseOnce } from '../support/presets'
import { named } from '../support/screen'
import { cardWith, declineSecondTry, rowOf, valueIn } from '../support/steps'

const openStory = (page = 'detailNvue') => openApp(`#/pages/story/${page}?id=1`, { as: shopper })
const button = (name: string) =>
  screen
    .getAllByRole('button', { name: named(name) })
    .filter(isShown)
    .at(-1)!

describe('the list and the search', () => {
  test('a category shows only its own stories, and a row opens its story', async () => {
    const { see, tap, gone } = await openApp('#/pages/story/list')
    await see('一家茶室的十年')
    await tap('公益同行')
    await see('暂无数据')
    await gone('一家茶室的十年')
    await tap('邻里之间')
    await tap('楼道里的共享工具箱')
    await see('最早只有一把钳子和一张字条：用完请放回。')
  })

  test('the status bar is light only while the list is on top', async () => {
    document.head.insertAdjacentHTML('beforeend', '<meta name="theme-color">')
    const colour = () => document.querySelector('meta[name=theme-color]')!.getAttribute('content')
    const { tap, see, back } = await openApp('#/pages/story/list')
    await see('一家茶室的十年')
    expect(colour()).toBe('#1f2329')
    await tap('一家茶室的十年')
    await see('热门评论')
    expect(colour()).toBe('#f2f2f2')
    back()
    await vi.waitFor(() => expect(colour()).toBe('#1f2329'))
  })

  test('the next page keeps the searched word; another category takes what is typed', async () => {
    const { see, type, tap, scrollDown, sentTo } = await openApp('#/pages/story/search')
    await see('一家茶室的十年')
    await type('搜索', '老人')
    await scrollDown()
    await see('从夜市摊到第一家店')
    await tap('邻里之间')
    await see('给独居老人送饭的三百天')
    expect(sentTo('story/index')).toEqual([
      { page: '1', cate_id: '1', keyword: '' },
      { page: '2', cate_id: '1', keyword: '' },
      { page: '1', cate_id: '2', keyword: '老人' },
    ])
  })

  test('without a category nothing is asked for and the empty state shows', async ({ onTestFinished }) => {
    const removed = categories.splice(0)
    onTestFinished(() => void categories.push(...removed))
    const { see, press, sentTo } = await openApp('#/pages/story/search')
    await see('暂无数据')
    await press('搜索')
    await settle()
    expect(sentTo('story/index')).toEqual([])
  })
})

describe('a story', () => {
  test('only a comment with more than three replies offers more of them', async () => {
    await openStory()
    expect((await rowOf(/^看哭了/)).queryByText('查看更多>')).not.toBeNull()
    const three = await rowOf(/^照片拍得真好/)
    expect(three.queryByText('早上八点的光最好。')).not.toBeNull()
    expect(three.queryByText('查看更多>')).toBeNull()
  })

  test('an empty comment is stopped, a refused one is kept, and a sent one is counted by the host', async () => {
    const { tap, type, see, gone, sentTo } = await openStory()
    await tap('写评论...')
    await tap('发表')
    await see('请输入评论内容')
    await type('输入内容', '写得真好')
    refuseOnce('story/commentAdd', '评论太频繁')
    await tap('发表')
    await see('评论太频繁')
    await pause()
    await tap('发表')
    await rowOf('写得真好')
    await gone('发表')
    await vi.waitFor(() => expect(button('评论').textContent).toContain('12'))
    expect(sentTo('story/commentAdd')).toEqual(Array(2).fill({ type_key: 'story', type_val: '1', content: '写得真好' }))
  })

  test('a comment whose answer is lost shows, and is sent again only if the reader says so', async () => {
    const { tap, type } = await openStory()
    await tap('写评论...')
    await type('输入内容', '只发一次')
    loseReply('story/commentAdd')
    await tap('发表')
    await cardWith('只发一次')
    await declineSecondTry('发表')
    expect(comments.filter(({ content }) => content === '只发一次')).toHaveLength(1)
  })

  test('a comment that waits for a login has surely not arrived, even if the phone ends the app meanwhile', async () => {
    const { tap, type } = await openApp('#/pages/story/detail?id=1')
    await tap('写评论...')
    await type('输入内容', '先登录')
    await tap('发表')
    await isAt('#/pages/login/login')
    expect(JSON.parse(localStorage.getItem('keptTexts')!)).toEqual({ 'story 1 ': '先登录' })
  })

  test('each thing takes one like at a time without holding up the others; a refused like adds nothing', async () => {
    const { see, sentTo } = await openStory()
    const like = (await rowOf('向你们学习。')).getByRole('button', { name: named('点赞') })
    const before = Number(like.textContent)
    const held = holdReply('story/likeSubmit')
    await user.click(like)
    await held.handled
    await user.click(like)
    await user.click(button('点赞故事'))
    await vi.waitFor(() => expect(button('点赞故事').textContent).toContain('7'))
    await held.deliver()
    expect(sentTo('story/likeSubmit').map(({ type_key }) => type_key)).toEqual(['story_comment', 'story'])

    await user.click(like)
    await see('您已经点过赞了')
    expect(Number(like.textContent)).toBe(before + 1)
    expect(location.hash).toContain('detailNvue')
  })

  test('a reply goes under its comment, whose count comes from the host', async () => {
    const { tap, type, see, press } = await openStory()
    await tap('向你们学习。')
    await see('评论（0条）')
    await see('暂无评论')
    await press('回复')
    await type('回复 陈掌柜', '一起加油')
    await press('发表')
    await see('评论（1条）')
    await rowOf('一起加油')
    const parent = comments.find(({ content }) => content === '向你们学习。')!
    expect(commentsOn('story', 1, parent.id)).toMatchObject([{ content: '一起加油', user: 1 }])
  })

  test.each([
    ['detailNvue', '微信好友', { source: 'story', id: '1', title: '一家茶室的十年', intro: '社群故事', codeNew: '' }],
    ['detail', '微信', null],
  ])('the bar of %s shares to WeChat through "%s" and counts it', async (page, target, stored) => {
    const { press, asked } = await openStory(page)
    await press('分享')
    await press(target)
    await vi.waitFor(() => expect(stories.get(1)!.shares).toBe(1))
    expect(asked.find(({ kind }) => kind === 'wechatShare')!.fields).toMatchObject({
      title: '一家茶室的十年',
      path: '/pagesBook/story/detail?id=1',
      image: expect.stringMatching(/teacup-without-handle\.png\?.*h_500,w_400,m_fill$/),
    })
    expect(JSON.parse(localStorage.getItem('shareData') ?? 'null')).toEqual(stored && expect.objectContaining(stored))
  })
})

describe('submissions', () => {
  test.each([
    ['', 0, '1', '请输入故事内容'],
    ['字'.repeat(501), 0, '', '故事内容不得大于500字'],
    ['字', 0, '1', '请上传故事图片'],
    ['字', 10, '', '最多上传9张故事图片'],
    ['字', 1, '1380000000', '请输入正确的手机号'],
    ['字', 1, '23800000000', '请输入正确的手机号'],
    ['字'.repeat(500), 9, '', undefined],
  ])('the checks run in order (%#)', (content, pictures, tel, fault) => {
    expect(faultOf({ content, tel }, pictures)).toBe(fault)
  })

  async function fillForm() {
    const app = await openApp('#/pages/story/story', { as: '13800000002' })
    const uploadOf = holdUploads()
    app.answers.choose = photos('well')
    await app.type('期待您的故事', '村口的井，<b>清了</b>')
    await app.press('添加图片')
    await app.tap('从相册选择')
    return { ...app, upload: await uploadOf('well') }
  }
  const decide = (label: string, typed: Record<string, string>) =>
    submissionsCard
      .rows()
      .at(-1)!
      .actions!.find(action => action.label === label)!
      .run(typed)
  const telHint = '请输入您的手机号，方便工作人员联系您'
  const text = () => screen.getAllByPlaceholderText<HTMLTextAreaElement>('期待您的故事').filter(isShown)[0]!

  test('a story is sent in with its picture, refused, corrected, approved and read', async () => {
    const { tap, see, type, gone, upload, sentTo } = await fillForm()
    upload.pass()
    await tap('投稿')
    await see('投稿成功')
    await see('查看详情')
    expect(JSON.parse(sentTo('story/draftAdd')[0]!.images!)).toEqual([expect.stringMatching(/^http.*\/files\//)])

    decide('Refuse', { reason: '请写得具体些' })
    await tap('投稿填写')
    expect(text().value).toBe('')
    await tap('投稿记录')
    await tap('编辑')
    await see('请写得具体些')
    await type('期待您的故事', '全村淘了三天井，<b>水清了</b>')
    await tap('投稿')
    await isAt('#/pages/story/story')
    await tap('查看详情')
    await see('故事图片（1）')
    await gone(/^(投稿|拒绝原因)$/)
    expect(text().readOnly).toBe(true)
    expect(within(text().closest('form')!).queryAllByRole('button', { name: /删除图片|添加图片/ })).toEqual([])

    decide('Approve', { title: '淘井', category: '创业故事' })
    await (await import('@/kit/pages')).openPage('pages/story/list')
    await tap('淘井')
    await see('全村淘了三天井，<b>水清了</b>')
  })

  test('after a lost answer the records show what arrived, and the form stays filled', async () => {
    const { tap, see, upload } = await fillForm()
    upload.pass()
    loseReply('story/draftAdd')
    await tap('投稿')
    await see('查看详情')
    await tap('投稿填写')
    expect(text().value).toBe('村口的井，<b>清了</b>')
    expect(submissions.filter(({ user }) => user === 2)).toHaveLength(1)
  })

  test.each([
    ['written', 'story'],
    ['corrected', 'storyEdit?id=2'],
  ])('a story that is being %s is still there after the phone has ended the app', async (_, page) => {
    const { type } = await openApp(`#/pages/story/${page}`, { as: shopper })
    await type('期待您的故事', '村口的井')
    await type(telHint, '13912345678')
    await restartApp()
    await vi.waitFor(() => expect(text().value).toBe('村口的井'))
    expect(valueIn(telHint)).toBe('13912345678')
  })

  test('a story that was sent is left without a question', async () => {
    const corrected = await openApp('#/pages/story/storyEdit?id=2', { as: shopper })
    await corrected.type('期待您的故事', '改过的故事')
    await corrected.tap('投稿')
    await corrected.see('投稿成功')
    corrected.back()
    await corrected.gone('期待您的故事')
  })

  test('a correction that never arrived stays as typed', async () => {
    const { type, tap, see, sentTo } = await openApp('#/pages/story/storyEdit?id=2', { as: shopper })
    await type('期待您的故事', '改过的故事')
    const send = fetch
    vi.stubGlobal('fetch', (url: URL, init: RequestInit) =>
      String(url).endsWith('draftUpdate') ? Promise.reject(new TypeError('Failed to fetch')) : send(url, init),
    )
    await tap('投稿')
    await see('网络异常，请检查网络')
    await settle()
    expect(sentTo('story/draftDetail')).toHaveLength(2)
    expect(text().value).toBe('改过的故事')
  })

  test('a correction stays as typed when the story was corrected on another phone', async () => {
    const { type, tap, see } = await openApp('#/pages/story/storyEdit?id=2', { as: shopper })
    await type('期待您的故事', '改过的故事')
    Object.assign(submissions.get(2)!, { status: 0, content: '另一台手机上的故事' })
    await tap('投稿')
    await see('当前状态不能修改')
    await settle()
    expect(text().value).toBe('改过的故事')
  })
})
