import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { notices } from '../../sandbox/areas/chat/notices/table'
import { reports } from '../../sandbox/areas/feedback/reports'
import { runAction } from '../../sandbox/core/panel/areas'
import { isAt } from '../support/address'
import { isShown, openApp, pause, settle, shopper } from '../support/app'
import { holdReply } from '../support/holdReply'
import { holdUploads, photos } from '../support/pictures'
import { loseReply, nextCall } from '../support/presets'
import { masks } from './support'

const feedbackHint = '请详细描述你的问题和意见(可附带链接)'
const complaintHint = '请详细描述举报理由'
const uploadAction = 'ali_yun_img_upload/upload'

const buttons = (name: string) => screen.queryAllByRole('button', { name }).filter(isShown)
const hasButtons = (name: string, count: number) => vi.waitFor(() => expect(buttons(name)).toHaveLength(count))
const unanswered = () => reports.filter(report => !report.answer)
const answer = (text: string) =>
  runAction({ '/': JSON.stringify(['Feedback and complaints', unanswered()[0]!.id, 'Answer']), text })
/** The JSON text of a list with one path on the CDN. */
const onePath = (ending: string) => expect.stringMatching(`^\\["uploads/\\d+\\.${ending}"]$`)
const clip = (bytes = 10) => [
  Object.assign(new File([new Uint8Array(bytes)], 'clip.mp4', { type: 'video/mp4' }), { path: 'blob:clip' }),
]

async function open(address: string, options: Parameters<typeof openApp>[1] = {}) {
  const app = await openApp(`#/pages/${address}`, { as: shopper, ...options })
  async function attach(button: '添加图片' | '添加视频', files: unknown[]) {
    app.answers.choose = files
    await app.press(button)
    await app.tap('从相册选择')
  }
  const pickerCounts = () => app.askedFor('choose').map(fields => fields.count)
  return { ...app, attach, pickerCounts }
}

describe('feedback', () => {
  test('is sent with a picture, a video and a phone number, and the panel’s answer shows them again', async () => {
    const { tap, type, see, press, attach, sentTo, pickerCounts } = await open('feedback/enter', { as: '13800000002' })
    await tap('直播与短视频')
    await type(feedbackHint, '回放没有声音')
    await attach('添加图片', photos('owl'))
    await hasButtons('查看图片', 1)
    await attach('添加视频', clip())
    await hasButtons('播放视频', 1)
    await type('选填,便于我们与你联系', '138a0000000299')
    await tap('提交')
    await see(/^非常感谢，您反馈的问题/)
    expect(pickerCounts()[0]).toBe(1)
    expect(Object.entries(sentTo('feedback/store')[0]!)).toEqual([
      ['cate_id', '5'],
      ['content', '回放没有声音'],
      ['images', onePath('png')],
      ['videos', onePath('mp4')],
      ['mobile', '13800000002'],
    ])

    const [videoPath] = unanswered()[0]!.videos
    answer('已经修复')
    expect(notices.all.at(-1)).toMatchObject({ user: 2, source: 'feed_back', content: '已经修复' })
    await tap('确定')
    await isAt('feedback/enter')
    await press('查看回复，有新回复')
    await see('已经修复')
    await tap('回放没有声音')
    await press('播放视频')
    await isAt(`feedback/playVideo?url=${location.origin}/files/${videoPath}`)
  })

  test('a refusal keeps the form; its video goes out once, and not at all when deleted', async () => {
    const { tap, type, see, press, attach, sentTo } = await open('feedback/feedback?id=1')
    await type(feedbackHint, '打不开')
    await attach('添加视频', clip())
    await hasButtons('播放视频', 1)
    nextCall('feedback/store', { code: 403, msg: '操作失败', times: 2 })
    for (let tries = 0; tries < 2; tries++) {
      await tap('提交')
      await see('操作失败')
      await pause()
    }
    await press('删除视频')
    await tap('提交')
    await see(/^非常感谢/)
    expect(sentTo('feedback/store').map(sent => sent.videos)).toEqual([onePath('mp4'), onePath('mp4'), '[]'])
  })

  test('refused uploads are told and add nothing to what is sent', async () => {
    const { tap, type, see, press, attach } = await open('feedback/feedback?id=1')
    await type(feedbackHint, '打不开')
    nextCall(uploadAction, { code: 403, msg: '图片过大' })
    await attach('添加图片', photos('owl'))
    await see('图片过大')
    await see('0/8')
    nextCall(uploadAction, { code: 403, msg: '视频过大' })
    await attach('添加视频', clip())
    await see('视频过大')
    expect(await masks()).toEqual([])
    await press('删除图片')
    await tap('提交')
    await see(/^非常感谢/)
    expect(unanswered()).toMatchObject([{ images: [], videos: [] }])
  })

  test('an upload that is answered with two paths adds two pictures', async () => {
    const { tap, type, see, attach } = await open('feedback/feedback?id=1')
    await type(feedbackHint, '打不开')
    const send = fetch
    vi.stubGlobal('fetch', async (url: string, init: RequestInit) =>
      String(url).endsWith(uploadAction)
        ? Response.json({ code: 200, data: { a: 'a.png', b: 'b.png' } })
        : send(url, init),
    )
    await attach('添加图片', photos('owl'))
    await see('2/8')
    await tap('提交')
    await see(/^非常感谢/)
    expect(unanswered()[0]!.images).toEqual(['a.png', 'b.png'])
  })

  test('a large video gets more than a minute to upload', async () => {
    const { attach } = await open('feedback/feedback?id=1')
    const timeout = vi.spyOn(AbortSignal, 'timeout')
    onTestFinished(() => timeout.mockRestore())
    await attach('添加视频', clip(1_000_000))
    await hasButtons('播放视频', 1)
    expect(timeout).toHaveBeenCalledWith(80_000)
  })
})

describe('a complaint', () => {
  test('waits for its pictures, tries one again that has failed, and ends on the page that it came from', async () => {
    const card = 'chat/mail/userinfo?imAccount=users_2'
    const { tap, type, see, attach, sentTo } = await open(card)
    await tap('投诉')
    await tap('售卖假货')
    await type(complaintHint, '假蜂蜜')
    await see('3/140')
    const uploadOf = holdUploads()
    await attach('添加图片', photos('owl', 'fox', 'cat'))
    await see('上传中')
    ;(await uploadOf('owl')).fail()
    await see('上传失败')
    await vi.waitFor(async () => expect(await masks()).toEqual([]))

    await tap('提交')
    ;(await uploadOf('cat')).pass()
    await hasButtons('查看图片', 1)
    ;(await uploadOf('owl')).pass()
    await hasButtons('查看图片', 2)
    expect(sentTo('inform/store')).toEqual([])
    ;(await uploadOf('fox')).pass()
    await see(/^非常感谢，您的投诉/)
    const [{ images, ...others }] = sentTo('inform/store') as [Record<string, string>]
    expect(others).toEqual({ cate_id: '5', content: '假蜂蜜' })
    const address = expect.stringMatching(/^http.*\/uploads\/front\/image\/\d{4}\/\d+\/\d+\.png$/)
    const addresses: string[] = JSON.parse(images!)
    expect(addresses).toEqual([address, address, address])
    expect(await Promise.all(addresses.map(async url => (await fetch(url)).text()))).toEqual(['owl', 'fox', 'cat'])
    await tap('确定')
    await isAt(card)

    answer('已下架')
    expect(notices.all.at(-1)).toMatchObject({ user: 1, source: 'inform', content: '已下架' })
  })

  test('holds at most eight pictures', async () => {
    const { see, press, attach, pickerCounts } = await open('feedback/complaint?id=1')
    await attach('添加图片', photos(...'abcdef'))
    await hasButtons('查看图片', 6)
    await attach('添加图片', photos('g', 'h'))
    await hasButtons('查看图片', 8)
    expect(pickerCounts()).toEqual([8, 2])
    expect(buttons('添加图片')).toEqual([])
    await press('删除图片')
    await see('7/8')
    await hasButtons('添加图片', 1)
  })

  test('the form’s mail icon loses its dot once the answers were read', async () => {
    const { press, tap, see, gone, back } = await open('feedback/complaint?id=1')
    await press('查看回复，有新回复')
    await tap('陌生人反复发广告消息')
    await gone('图片：')
    await tap(/^有人在群里/)
    await see('图片：')
    back()
    await hasButtons('查看回复', 1)
  })
})

describe('sending', () => {
  test.each([
    ['feedback', '请输入反馈意见'],
    ['complaint', '请输入投诉内容'],
  ])('an empty %s is not sent', async (form, text) => {
    const { tap, see, sent } = await open(`feedback/${form}?id=1`)
    await tap('提交')
    await see(text)
    expect(sent.filter(({ action }) => action.endsWith('/store'))).toEqual([])
  })

  test('after a lost reply the next tap asks before it sends again', async () => {
    const { tap, type, see } = await open('feedback/complaint?id=1')
    await type(complaintHint, '骗钱')
    loseReply('inform/store')
    await tap('提交')
    await see('网络异常，请检查网络')
    expect(await masks()).toEqual([])
    await pause()
    await tap('提交')
    await tap('取消')
    await settle()
    expect(unanswered()).toHaveLength(1)
    await tap('提交')
    await tap('再次提交')
    await see(/^非常感谢/)
  })

  test('a text that was not sent is asked about, and stands in no other complaint', async () => {
    const { tap, type, see, back } = await open('feedback/complaintCate')
    await tap('欺诈骗钱')
    await type(complaintHint, '骗钱')
    back()
    await tap('离开')
    await tap('欺诈骗钱')
    await see('提交')
    expect(screen.getByPlaceholderText<HTMLTextAreaElement>(complaintHint).value).toBe('')
  })

  test('a slow reply takes no second tap, and neither thanks nor closes over the page that the user went to', async () => {
    const { tap, type, see, gone, back } = await open('feedback/complaintCate')
    await tap('欺诈骗钱')
    await type(complaintHint, '骗钱')
    const reply = holdReply('inform/store')
    await tap('提交')
    await reply.handled
    await pause()
    await user.click(await see('提交'))
    back()
    await tap('离开')
    await see('欺诈骗钱')
    await reply.deliver()
    await settle()
    await gone(/^非常感谢/)
    await isAt('feedback/complaintCate')
    expect(unanswered()).toHaveLength(1)
  })
})

test.each([
  ['enter', 'feedback/home', '商城购物'],
  ['complaintCate', 'inform/home', '欺诈骗钱'],
])('%s keeps its categories when reading them again is refused', async (page, action, category) => {
  const { tap, see, gone, back, sentTo } = await open(`feedback/${page}`)
  await tap(category)
  await see('提交')
  await settle()
  const reads = sentTo(action).length
  nextCall(action, { code: 403, msg: '操作失败' })
  back()
  await vi.waitFor(() => expect(sentTo(action)).toHaveLength(reads + 1))
  await settle()
  await see(category)
  await gone('操作失败')
})

test('an unfolded answer stays open when the next page comes, and a reload folds it', async () => {
  const { tap, see, gone, press, scrollDown, asked } = await open('feedback/message')
  await tap(/^看视频时/)
  await press('查看第2张图片')
  expect(asked.at(-1)).toMatchObject({ kind: 'preview', fields: { at: 1, images: { length: 2 } } })
  await scrollDown()
  await see('希望增加深色模式')
  await see('视频：')

  const { stack } = await import('@/kit/pages')
  await stack.at(-1)!.hooks.pullDown[0]!()
  await gone('视频：')
})
