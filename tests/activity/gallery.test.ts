import { describe, expect, test } from 'vitest'
import { isAt } from '../support/address'
import { openApp, pause, settle, shopper } from '../support/app'
import { logInAgain } from '../support/logInAgain'
import { holdUploads, photos } from '../support/pictures'
import { loseReply, refuseOnce } from '../support/presets'
import { gone, press, see, tap } from '../support/screen'

const staff = '13800000003'
async function openGallery(as = staff) {
  const app = await openApp('#/pages/report/demeanour?id=12', { as })
  await see('全部(11)')
  return app
}

test('a visitor previews, plays and shares, but changes nothing', async () => {
  const { asked } = await openGallery(shopper)
  await gone('删除')
  await gone('上传图片')
  await press('照片3')
  await tap('转发')
  const [preview, card] = ['preview', 'wechatShare'].map(kind => asked.find(ask => ask.kind === kind)!.fields)
  expect([preview.images.length, preview.at, preview.images[2]]).toEqual([11, 2, expect.stringMatching(/basket\.png$/)])
  expect(card).toMatchObject({
    title: '云岭茶山一日采茶行活动风采',
    path: '/pagesTemplate/template/report/demeanour?id=12',
  })
  await tap('视频列表')
  await press('视频1')
  await isAt(
    `feedback/playVideo?url=${decodeURI(encodeURIComponent(`${location.origin}/files/film/teapot_wide_6.mp4`))}`,
  )
})

test('deleting needs a choice, blocks the tabs, and keeps the marks through a refusal', async () => {
  const { sentTo } = await openGallery()
  await tap('删除')
  await press('照片1')
  await tap('取消')
  await tap('删除')
  await tap('确定')
  await see('请选择需要删除的项')

  await tap('删除')
  await press('照片3')
  await press('照片2')
  await tap('视频列表')
  await see('请先取消删除')
  expect(document.querySelector('[role=tab][aria-selected=true]')!.textContent).toBe('照片列表')
  refuseOnce('activity/fileDestroy', '操作太频繁')
  await tap('确定')
  await see('操作太频繁')
  await pause()
  await tap('删除')
  await tap('确定')
  await see('删除成功')
  await see('全部(9)')
  expect(
    sentTo('activity/fileDestroy')
      .at(-1)!
      .value!.match(/12-\d+/g),
  ).toEqual(['12-2', '12-3'])
})

describe('uploading photos', () => {
  async function choosePhotos() {
    await press('更多操作')
    await tap('上传图片')
    await tap('从相册选择')
  }
  async function pick(...names: string[]) {
    const app = await openGallery()
    const upload = holdUploads()
    app.answers.choose = photos(...names)
    await choosePhotos()
    return { ...app, upload }
  }

  test('a pick is recorded in one request; after a lost answer the gallery shows it, and the next goes out', async () => {
    const { answers, upload, sentTo } = await pick('a', 'b')
    loseReply('activity/fileStore')
    for (const name of ['a', 'b']) (await upload(name)).pass()
    await see('图片上传失败')
    await see('全部(13)')
    expect(sentTo('activity/fileStore').map(({ type, value }) => [type, value!.split(',').length])).toEqual([
      ['image', 2],
    ])
    answers.choose = photos('c')
    await pause()
    await choosePhotos()
    ;(await upload('c')).pass()
    await see('全部(14)')
  })

  test('photos that are still uploading are never recorded in the name of the next user', async () => {
    const { upload, sentTo } = await pick('a')
    const photo = await upload('a')
    await logInAgain(2)
    photo.pass()
    await pause()
    expect(sentTo('activity/fileStore')).toEqual([])
  })

  test('one failed upload keeps the whole pick out', async () => {
    const { upload, sentTo } = await pick('a', 'b')
    ;(await upload('a')).pass()
    ;(await upload('b')).fail()
    await see('图片上传失败')
    await gone('上传中')
    await settle()
    expect(sentTo('activity/fileStore')).toEqual([])
  })
})
