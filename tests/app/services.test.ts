import { createApp } from 'vue'
import { afterEach, describe, expect, test, vi } from 'vitest'
import { isAt } from '../support/address'
import { expectLog, openApp, settle, shopper } from '../support/app'
import { keepLocalFiles } from '../support/localFiles'

const appModules = async () => ({
  ...(await import('@/common/navigation/scan')),
  ...(await import('@/common/yuyin')),
  ...(await import('@/common/ossutil/uploadFile')),
  ...(await import('@/kit/pages')),
})
const open = async () => {
  const phone = await openApp('', { as: shopper })
  await phone.see('商城')
  const soundsAndVoice = () => phone.asked.filter(({ kind }) => ['notify', 'sound', 'speak'].includes(kind))
  return { ...phone, ...(await appModules()), soundsAndVoice }
}
afterEach(() => void vi.unstubAllEnvs())

describe('push notices', () => {
  const params = { id: 7, title: '收款', content: '到账12元', is_show: 0, is_read: 0 }
  const arrives = (content: unknown) => ({ type: 'receive', data: { content: JSON.stringify(content) } }) as const

  test.each([
    [{ is_show: 1 }, 'yes', ['notify']],
    [{ is_read: '1' }, 'yes', ['sound', 'speak']],
    [{ is_show: 1, is_read: 1 }, 'no', ['notify']],
    [{ is_show: 1, is_read: 1, content: undefined }, 'yes', []],
  ])('%o with the voice "%s"', async (more, voice, kinds) => {
    const { push, soundsAndVoice } = await open()
    localStorage.isVoice = JSON.stringify(voice)
    push(arrives({ params: { ...params, ...more } }))
    push(arrives('{'))
    await settle()
    expect(soundsAndVoice().map(({ kind }) => kind)).toEqual(kinds)
  })

  test('a notice isn’t read into a voice message that is being recorded', async () => {
    const { push, answers, soundsAndVoice } = await open()
    const { startRecording, stopRecording } = await import('@/kit/device')
    answers.startRecording = answers.stopRecording = async () => {}
    await startRecording()
    push(arrives({ params: { ...params, is_read: 1 } }))
    await settle()
    expect(soundsAndVoice()).toEqual([])
    await stopRecording()
    await vi.waitFor(() => expect(soundsAndVoice().map(({ kind }) => kind)).toEqual(['sound', 'speak']))
  })

  test('notices are read in their order, whichever chime ends first', async () => {
    const { push, answers, soundsAndVoice } = await open()
    const chimes: (() => void)[] = []
    answers.sound = () => new Promise<void>(end => chimes.push(end))
    for (const content of ['一', '二']) push(arrives({ params: { ...params, content, is_read: 1 } }))
    await vi.waitFor(() => expect(chimes).toHaveLength(2))
    for (const end of chimes.toReversed()) end()
    await vi.waitFor(() => expect(soundsAndVoice().flatMap(({ fields }) => fields.text ?? [])).toEqual(['一', '二']))
  })

  test('notices are read aloud in turn, and a failure doesn’t block the next', async () => {
    expectLog('no voice')
    const { push, answers, soundsAndVoice } = await open()
    const ends: ((error?: Error) => void)[] = []
    answers.speak = () => new Promise<void>((done, fail) => ends.push(error => (error ? fail(error) : done())))
    for (const content of ['一', '二', '三']) push(arrives({ params: { ...params, content, is_read: 1 } }))
    const read = () =>
      soundsAndVoice()
        .filter(({ kind }) => kind === 'speak')
        .map(({ fields }) => fields.text)
    await vi.waitFor(() => expect(read()).toEqual(['一']))
    ends[0]!(new Error('no voice'))
    await vi.waitFor(() => expect(read()).toEqual(['一', '二']))
    ends[1]!()
    await vi.waitFor(() => expect(read()).toEqual(['一', '二', '三']))
  })

  test('a text that skips the queue is read at once and leaves the queue as it is', async () => {
    expectLog('no voice')
    const { speak, answers, soundsAndVoice } = await open()
    const read = () => soundsAndVoice().map(({ fields }) => fields.text)
    let endFirst = () => {}
    answers.speak = () => new Promise<void>(end => (endFirst = end))
    const queued = Promise.all([speak('一'), speak('二')])
    await vi.waitFor(() => expect(read()).toEqual(['一']))

    answers.speak = () => Promise.reject(new Error('no voice'))
    await speak({ text: '三', lineUp: true })
    await expect(speak({ text: '四', returnAudio: true })).rejects.toThrow('no voice')
    expect(read()).toEqual(['一', '三', '四'])

    answers.speak = async () => {}
    endFirst()
    await queued
    expect(read()).toEqual(['一', '三', '四', '二'])
  })

  test('a configured speech service is used, and a refused token is requested again', async () => {
    expectLog('gave no token')
    vi.stubEnv('VITE_SPEECH_TOKEN', 'https://speech.example.com/token')
    vi.stubEnv('VITE_SPEECH_SOUND', 'https://speech.example.com/say?with={token}&text={text}')
    vi.stubEnv('VITE_SPEECH_ID', 'id')
    vi.stubEnv('VITE_SPEECH_SECRET', 'secret')
    const { speak, soundsAndVoice } = await open()
    const service = vi
      .fn()
      .mockResolvedValueOnce(Response.json({ error: 'busy' }, { status: 503 }))
      .mockResolvedValue(Response.json({ access_token: 'a&b' }))
    vi.stubGlobal('fetch', service)
    await Promise.all([speak('一'), speak('二')])
    expect(Object.fromEntries(service.mock.lastCall![1].body)).toEqual({
      grant_type: 'client_credentials',
      client_id: 'id',
      client_secret: 'secret',
    })
    expect(soundsAndVoice()).toEqual([
      { kind: 'sound', fields: { src: 'https://speech.example.com/say?with=a%26b&text=%E4%BA%8C' } },
    ])
  })
})

describe('scanned codes', () => {
  const site = `https://${location.host}/web/outside`
  const card = (s: string) => JSON.stringify({ s, id: 3, gid: '@TGS#1', share_id: 5, k: 'a&b=#%' })
  test.each([
    [card('activity_signin'), 'pages/report/signInfo', { q: card('activity_signin') }],
    [card('chat_group'), 'pages/chat/groupChat/joinGroup', { id: '@TGS#1', sid: '5' }],
  ])('signs that mean something in an address reach the page unchanged: %s', async (text, route, query) => {
    const { scan, answers, stack } = await open()
    answers.scan = text
    await scan()
    await vi.waitFor(() => expect(stack.at(-1)).toMatchObject({ route, query }))
  })

  test.each([
    ['https://elsewhere.example.com/outside?code=1', '无法识别该二维码内容'],
    ['{"s":"constructor"}', '无法识别该二维码内容'],
    [`${site}?code=pin_goods-8-2-null`, '无法识别该二维码内容'],
    ['null', '无法识别该二维码内容'],
    [`${site}?qrcode=%`, '无法识别该二维码内容'],
    [card('user').replace('3', '99'), '用户不存在'],
  ])('%s opens nothing: %s', async (text, message) => {
    const { scan, answers, stack, see } = await open()
    answers.scan = text
    await scan()
    await see(message)
    expect(stack.length).toBe(1)
  })

  test('a share code is kept for the next order; a refused one changes nothing', async () => {
    const { openCode } = await open()
    await openCode(`${site}?code=vip_card-1-2`)
    await isAt('free/vipCard')
    await openCode(`${site}?code=nonsense`)
    expect(JSON.parse(localStorage.shareCodeNew)).toMatchObject({ code: 'vip_card-1-2', source: 'vip_card' })
  })

  test('nothing is scanned without the permission', async () => {
    const { scan, answers, asked } = await open()
    Object.assign(answers, { permissionState: 'undetermined', permission: 'denied' })
    await scan()
    expect(asked.filter(({ kind }) => kind === 'scan')).toEqual([])
  })
})

describe('uploads to the object store', () => {
  const photo = (text: string) => new File([text], '照片 1.JPG', { type: 'image/jpeg' })

  test('concurrent uploads each get their own URL', async () => {
    const { uploadToStore } = await open()
    const texts = Array.from({ length: 20 }, (_, at) => `photo ${at}`)
    const addresses = await Promise.all(texts.map(text => uploadToStore(photo(text), 'uploads/front/image/')))
    expect(addresses[0]).toMatch(/\/files\/uploads\/front\/image\/\d{4}\/[1-9]\d?\/\d{14,}\.JPG$/)
    expect(await Promise.all(addresses.map(address => fetch(address).then(reply => reply.text())))).toEqual(texts)
  })

  test.each([
    ['a wrong key', () => vi.stubEnv('VITE_STORE_SECRET', 'wrong'), { why: 'failed', message: /signature/ }],
    ['no key', () => vi.stubEnv('VITE_STORE_SECRET', ''), { why: 'failed' }],
  ])('%s reaches the caller', async (_, prepare, error) => {
    prepare()
    const { uploadToStore } = await open()
    const failed = await uploadToStore(photo('a'), 'uploads/front/image/').catch((reason: Error) => reason)
    expect(failed).toMatchObject({ name: 'Unanswered', why: error.why })
    if ('message' in error) expect((failed as Error).message).toMatch(error.message!)
  })

  test('a network failure rejects; a picture without a path shows an error', async () => {
    const { uploadToStore, net, see } = await open()
    net.down = true
    await expect(uploadToStore(photo('a'), 'uploads/front/image/')).rejects.toMatchObject({ why: 'failed' })
    const nothing = { path: '', name: 'a.png', size: 0, type: 'image/png' }
    await expect(uploadToStore(nothing, 'uploads/front/image/')).rejects.toMatchObject({ unsent: true })
    await see('请重试')
  })
})

test('a message shows its stickers and links, and its markup as text', async () => {
  const { see, tap } = await open()
  const { default: ChatText } = await import('@/components/content/ChatText.vue')
  const where = document.body.appendChild(document.createElement('div'))
  createApp(ChatText, { text: '<b>好</b>[微笑]www.example.com/a?b=1&c=2' }).mount(where)
  expect(where.querySelector('b')).toBe(null)
  expect(where.querySelector('img')).toMatchObject({ alt: '[微笑]' })
  await see(/<b>好<\/b>/)
  await tap('www.example.com/a?b=1&c=2')
  await vi.waitFor(() =>
    expect(location.hash).toBe(`#/pages/web/web_rule?url=${encodeURIComponent('http://www.example.com/a?b=1&c=2')}`),
  )
})

test('saving a picture and copying a text show a toast, as does a failure', async () => {
  const { answers, asked, see, gone } = await open()
  const { saveImg } = await import('@/common/media/saveImage')
  const { copy } = await import('@/common/device/copy')
  keepLocalFiles()
  const picture = `${location.origin}/files/pic/honey-pot.png`
  await saveImg(picture)
  await see('已保存到相册')
  answers.saveToAlbum = () => Promise.reject(new Error('full'))
  await saveImg(picture)
  await see('下载异常，请重新下载')
  asked.length = 0
  await saveImg(`${picture}.gone`)
  expect(asked).toEqual([]) // there is nothing to ask the permission for
  await gone('下载中')
  await copy('SF1001')
  expect(asked.at(-1)).toEqual({ kind: 'copy', fields: { text: 'SF1001' } })
})
