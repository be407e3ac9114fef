import { describe, expect, test, vi } from 'vitest'
import { readTag, writeTag, type Tag } from '@/kit/live/flv'
import { lives } from '../../../sandbox/areas/live/rooms'
import { record, recordedFile, recordingUrls } from '../../../sandbox/services/streams/recordings'
import { addTag, publish } from '../../../sandbox/services/streams/store'
import { isAt } from '../../support/address'
import { openApp, pause, shopper } from '../../support/app'
import { recordings } from '../../support/live'
import { loseReply, refuseOnce } from '../../support/presets'
import { rowOf, tapOnCard } from '../../support/steps'
import { shownTexts } from '../support'

describe('the player', () => {
  const nameOf = (src: string) => /film\/([a-z]+)/.exec(src)![1]
  const expectFilms = (loaded: string[], running?: string) =>
    vi.waitFor(() => {
      expect([...recordings.keys()].map(nameOf)).toEqual(loaded)
      expect([...recordings].filter(([, { video }]) => !video.paused).map(([src]) => nameOf(src))[0]).toBe(running)
    })
  const endFirst = () => [...recordings.values()][0]!.video.dispatchEvent(new Event('ended'))

  test('the next segment waits loaded, a covered page pauses, and the last segment ends the film', async () => {
    const app = await openApp('#/pages/Live/playVideo?id=101', { as: shopper })
    await expectFilms(['sunflower', 'artist'], 'sunflower')
    endFirst()
    await expectFilms(['artist', 'framed'], 'artist')
    await (await import('@/kit/pages')).openPage('pages/Live/unblocking')
    await expectFilms(['artist', 'framed'])
    app.back()
    await expectFilms(['artist', 'framed'], 'artist')
    endFirst()
    await expectFilms(['framed'], 'framed')
    endFirst()
    await expectFilms(['framed'])
    expect(app.sentTo('live_new/view')).toEqual([{ live_id: '1001', history_id: '101' }])
  })

  test('after a jump back, the segment that had begun starts from its beginning', async () => {
    await openApp('#/pages/Live/playVideo?id=101', { as: shopper })
    await expectFilms(['sunflower', 'artist'], 'sunflower')
    endFirst()
    await expectFilms(['artist', 'framed'], 'artist')
    const [second] = recordings.values()
    second!.video.currentTime = 4
    const bar = document.querySelector('.van-slider')!
    bar.getBoundingClientRect = () => new DOMRect(0, 0, 300, 10)
    bar.dispatchEvent(new MouseEvent('click', { clientX: 50 }))
    await vi.waitFor(() => expect(shownTexts(/^第\d段/)).toEqual(['第1段，共3段']))
    expect(second!.video.currentTime).toBe(0)
  })

  test('a broken segment is reported at its turn, and the next one follows', async () => {
    const app = await openApp('#/pages/Live/playVideo?id=101', { as: shopper })
    await expectFilms(['sunflower', 'artist'], 'sunflower')
    ;[...recordings.values()][1]!.fail()
    await expectFilms(['sunflower'], 'sunflower')
    expect(shownTexts(/视频无法播放/)).toEqual([])
    endFirst()
    await app.see('视频无法播放')
    await expectFilms(['framed'], 'framed')
  })

  test('a lost network skips nothing: the segment goes on where it stopped', async () => {
    const app = await openApp('#/pages/Live/playVideo?id=101', { as: shopper })
    await expectFilms(['sunflower', 'artist'], 'sunflower')
    const network = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
    for (const recording of recordings.values()) recording.fail()
    await app.see('视频无法播放')
    network.mockRestore()
    window.dispatchEvent(new Event('online'))
    await expectFilms(['sunflower', 'artist'], 'sunflower')
  })

  test('a replay without films counts its view, says so and closes', async () => {
    const app = await openApp('#/pages/Live/liveUser?id=2', { as: shopper })
    await app.tap('直播简介：多肉换盆那些事')
    await app.see('暂无回放')
    await app.tap('确定')
    await isAt('Live/liveUser?id=2')
    expect(app.sentTo('live_new/view')).toHaveLength(1)
  })

  test('a hidden replay is refused to others', async () => {
    const app = await openApp('#/pages/Live/playVideo?id=115', { as: shopper })
    await app.see('该回放已被主播隐藏')
    expect(recordings.size).toBe(0)
  })

  test('a viewer likes, follows and opens red-packet goods', async () => {
    const app = await openApp('#/pages/Live/playVideo?id=103', { as: '13800000003' })
    await app.tap('关注')
    await app.see('已关注')
    const { likes, replay } = lives.get(103)!
    const before = likes + replay!.likes
    await app.press('点赞')
    await app.see(String(before + 1))
    await app.press('直播商品')
    await app.tap(/沃柑/)
    await vi.waitFor(() => expect(location.hash).toMatch(/hbhl\/goodsDetails\?id=\d+&liveId=2702$/))
  })
})

describe('the own replays', () => {
  const first = '直播简介：一小时画完一束向日葵'

  test('after a deletion the next page skips none', async () => {
    const prepare = () => {
      const model = lives.get(101)!
      for (let i = 1; i <= 12; i++)
        lives.add({
          ...model,
          id: undefined,
          startedAt: model.startedAt - i,
          replay: { ...model.replay!, intro: `第${i}场` },
        })
    }
    const app = await openApp('#/pages/Live/liveUserMine', { as: shopper, prepare })
    await tapOnCard(first, '删除')
    await app.tap('确定')
    await app.gone(first)
    await app.scrollDown()
    await app.see('直播简介：第12场')
    expect(shownTexts(/第\d+场/)).toHaveLength(12)
  })

  test('a deletion whose answer is lost is told before another recording can be deleted', async () => {
    const app = await openApp('#/pages/Live/liveUserMine', { as: shopper })
    loseReply('live_new/historyDestroy')
    await tapOnCard(first, '删除')
    await app.see(/^\d{4}-.* 一小时画完一束向日葵$/) // the question names the recording
    await app.tap('确定')
    await app.see(/^刚才的操作可能已经成功/)
    await app.gone(first)
    await app.tap('知道了')
    await app.gone('知道了')
    expect(app.sentTo('live_new/historyDestroy')).toHaveLength(1)
  })

  test('hiding flips the button only once the host has agreed', async () => {
    const app = await openApp('#/pages/Live/liveUserMine', { as: shopper })
    refuseOnce('live_new/historyUpdate', '操作失败')
    await tapOnCard(first, '隐藏')
    await app.tap('确定')
    await app.see('操作失败')
    await pause()
    await tapOnCard(first, '隐藏')
    await app.tap('确定')
    await (await rowOf(first)).findByText('显示')
    expect(lives.get(101)!.replay!.isHidden).toBe(true)
  })

  test('a password locks the row, and stays typed for the next one', async () => {
    const app = await openApp('#/pages/Live/liveUserMine', { as: shopper })
    await tapOnCard(first, '可见范围')
    await app.tap('密码：仅输入密码用户')
    await app.type('输入密码', '246810')
    await app.tap('保存')
    await (await rowOf(first)).findByLabelText('限定观看')
    await pause()
    await tapOnCard('直播简介：水彩调色基础', '可见范围')
    await app.tap('密码：仅输入密码用户')
    await app.tap('保存')
    await vi.waitFor(() => expect([101, 125].map(id => lives.get(id)!.password)).toEqual(['246810', '246810']))
  })
})

test('the relay records five minutes, in files that begin with a key frame at time 0', () => {
  const stream = publish('long', { close() {} })
  function push(track: Tag['track'], kind: Tag['kind'], seconds: number) {
    const bytes = writeTag({ track, kind, seconds, data: Uint8Array.of(1) })
    addTag(stream, bytes)
    record(stream, bytes)
  }
  push('video', 'config', 0)
  push('audio', 'config', 0)
  for (let seconds = 1; seconds < 600; seconds += 0.125) {
    push('video', seconds % 7 ? 'delta' : 'key', seconds)
    push('audio', 'key', seconds)
  }
  expect(recordingUrls('long', '')).toHaveLength(5)
  const [header, configs, frame] = [13, 21 + 18, 21]
  const firstFrame = recordedFile('long', '2.flv')!.subarray(header + configs, header + configs + frame)
  expect(readTag(firstFrame)).toMatchObject({ track: 'video', kind: 'key', seconds: 0 })
})
