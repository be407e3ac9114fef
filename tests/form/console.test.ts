import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import type { KeptExport } from '@/common/media/spreadsheet'
import type { LocalFile } from '@/kit/device'
import { attendances, forms } from '../../sandbox/areas/form/forms'
import { isAt } from '../support/address'
import { openApp, shopper } from '../support/app'
import { keepLocalFiles } from '../support/localFiles'
import { longPress } from '../support/longPress'
import { holdUploads, photos } from '../support/pictures'
import { loseReply, nextCall, refuseOnce } from '../support/presets'
import { declineSecondTry } from '../support/steps'
import { openAddress, tapTextIn } from './steps'

async function openCreated(stored = {}) {
  const app = await openApp('#/pages/form/activity', { as: shopper, stored })
  await app.tap('我创建的')
  const tapOn = async (title: string, text: string) =>
    tapTextIn((await app.see(title)).closest('.van-swipe-cell')!, text)
  return { ...app, tapOn }
}

async function openCopyPage() {
  const app = await openCreated()
  await app.type('输入活动名称', '周末')
  await app.tap('搜索')
  await app.gone('邻里分享会反馈')
  await app.tap('活动模板')
  await app.tap('新品品鉴会') // on the second page, which comes by itself
  await app.tap('复制表单')
  await app.see('活动描述')
  return app
}

test('a copied template heads the created forms, two pages back, whatever was searched for there', async () => {
  const { see, tap, type, answers, sentTo } = await openCopyPage()
  await type('请输入活动标题', 'x{Backspace}')
  await tap('立即复制')
  await see('请输入活动标题')
  await type('请输入活动标题', '春茶品鉴')
  answers.choosePlace = { name: '古城', address: '复兴路', latitude: 25.6, longitude: 100.1 }
  await tap('请选择地址')
  await see('复兴路')
  await tap('立即复制')
  await see('复制成功')
  await tap('知道了')

  await isAt('#/pages/form/activity')
  await see('春茶品鉴')
  expect(sentTo('survey/tplCopy')).toEqual([
    { id: '7', title: '春茶品鉴', intro: '', address: '复兴路', latitude: '25.6', longitude: '100.1' },
  ])
})

test('a refused copy returns to the preview, and what was typed is there for the next try', async () => {
  const { see, tap, type } = await openCopyPage()
  await type('请输入活动标题', '春茶品鉴')
  refuseOnce('survey/tplCopy', '操作失败')
  await tap('立即复制')
  await tap('知道了')
  await isAt('#/pages/form/formDetail?id=7&type=1')
  await tap('复制表单')
  await see('活动描述')
  expect(screen.getByDisplayValue('春茶品鉴')).toBeTruthy()
})

test('a copy whose answer is lost shows among the own forms, and is made again only if the user says so', async () => {
  const { see, tap, type, back, sentTo } = await openCopyPage()
  await type('请输入活动标题', '春茶品鉴')
  loseReply('survey/tplCopy')
  await tap('立即复制')
  await see('网络异常，请检查网络')
  await declineSecondTry('立即复制')
  expect(sentTo('survey/tplCopy')).toHaveLength(1)
  for (const answer of ['离开', undefined]) {
    back()
    if (answer) await tap(answer)
  }
  await see('春茶品鉴')
})

test('a form is switched off in place, and after a deletion the next page skips none', async () => {
  const { see, gone, tapOn, scrollDown, sentTo } = await openCreated()
  await tapOn('周末茶会', '停用')
  await vi.waitFor(() => expect(forms.get(41)!.isEnabled).toBe(false))
  await tapOn('周末茶会', '启用')
  await vi.waitFor(() => expect(forms.get(41)!.isEnabled).toBe(true))
  expect(sentTo('survey/createIndex')).toHaveLength(1)

  await tapOn('邻里分享会反馈', '删除')
  await gone('邻里分享会反馈')
  await scrollDown()
  await see('培训效果反馈')
  await see('果园采摘报名')
})

test.each(['http502', 'noCode'] as const)('after "%s" to a deletion the list shows what the host has', async does => {
  const { see, gone, tapOn } = await openCreated()
  nextCall('survey/del', { msg: '操作失败', does })
  await tapOn('邻里分享会反馈', '删除')
  await see('网络异常，请检查网络')
  await gone('邻里分享会反馈')
})

test('each tab searches for its own word, and its next page keeps the word that was searched for', async () => {
  const { see, gone, tap, type, scrollDown, sentTo } = await openCreated()
  await type('输入活动名称', '茶会{Enter}')
  await gone('邻里分享会反馈')
  await type('输入活动名称', '别的')
  await scrollDown()
  await vi.waitFor(() => expect(sentTo('survey/createIndex').at(-1)).toEqual({ page: '2', keyword: '茶会' }))
  await tap('我参加的')
  await see('有奖问卷')
})

test('an export is kept under its time, and the seventh drops the oldest with its file', async () => {
  const earlier = [6, 5, 4, 3, 2, 1].map(n => ({ name: `old${n}.xlsx`, url: `/DATA/old${n}`, time: '2026.01.01' }))
  const { see, gone, tap, tapOn, answers, asked } = await openCreated({ formExcel: earlier })
  keepLocalFiles()
  answers.keepFile = () => Promise.reject(new Error('full'))
  await tapOn('周末茶会', '下载数据')
  await see('下载失败')
  await gone('打开当前下载文件')

  answers.keepFile = ({ file }: { file: LocalFile }) => `/DATA/${file.name}`
  await tapOn('周末茶会', '下载数据')
  await tap('打开当前下载文件')
  await tap('old2.xlsx')
  const [newest, ...rest] = JSON.parse(localStorage.getItem('formExcel')!) as KeptExport[]
  expect(newest!.name).toMatch(/^cx-\d{14}\.xlsx$/)
  expect(rest).toEqual(earlier.slice(0, 5))
  const paths = (kind: string) => asked.filter(ask => ask.kind === kind).map(({ fields }) => fields.path)
  expect(paths('openKeptFile')).toEqual([newest!.url, '/DATA/old2'])
  expect(paths('removeKeptFile')).toEqual(['/DATA/old1'])
})

test('a form goes to WeChat as a card; a poster that fails says so', async () => {
  const { see, tap, tapOn, asked } = await openCreated()
  await tapOn('周末茶会', '分享')
  await tap('微信好友')
  await vi.waitFor(() =>
    expect(asked.at(-1)!.fields).toMatchObject({ title: '周末茶会', path: '/pagesActivity/form/form?id=41' }),
  )
  vi.spyOn(HTMLImageElement.prototype, 'decode').mockRejectedValueOnce(new Error()).mockRejectedValueOnce(new Error())
  await tapOn('周末茶会', '分享')
  await tap('生成海报')
  await see('图片生成失败')
})

test('the attendance list opens at once and is not kept', async () => {
  const { see, gone, tap, asked } = await openApp('#/pages/form/sign?id=42', { as: shopper })
  keepLocalFiles()
  await see('扫码签到')
  await gone('扫码签退')
  await tap('下载数据')
  await vi.waitFor(() => expect(asked.map(({ kind }) => kind)).toContain('openDocument'))
  expect(localStorage.getItem('formExcel')).toBeNull()
})

test('a check-in is called a success only after the host has accepted it', async () => {
  const { see, gone, tap } = await openApp('#/pages/form/signSuccess?id=41&type=survey_sin', {
    as: shopper,
    prepare: () => loseReply('survey/sign'),
  })
  await see('重新加载')
  await see('签到')
  await tap('重新加载')
  await see('您已签到，请勿重复签到')
  await see('完成')
  await gone(/成功/)

  await openAddress('#/pages/form/signSuccess?id=41&type=anything')
  await see('签退成功')
  await see('签退成功！')
  expect(attendances.find(({ user }) => user === 1)!.outAt).toBeDefined()
})

test('the gallery takes a batch whole or not at all, up to its limit, and deletes without a question', async () => {
  const { see, tap, answers, asked, sentTo } = await openApp('#/pages/form/demeanour?id=41', {
    as: shopper,
    prepare: () => (forms.get(41)!.images = Array.from({ length: 18 }, (_, n) => `pic/teapot.png?h=${n}`)),
  })
  const upload = holdUploads()
  answers.choose = photos('a', 'b')
  async function add(endOfB: 'pass' | 'fail') {
    await tap('上传照片')
    await tap('从相册选择')
    ;(await upload('a')).pass()
    ;(await upload('b'))[endOfB]()
  }
  await add('fail')
  await see('上传失败')
  expect(asked.find(({ kind }) => kind === 'choose')!.fields.count).toBe(2)
  expect(sentTo('survey/createFileUp')).toEqual([])
  await add('pass')
  await see('照片(20/20)')
  await tap('上传照片')
  await see('照片最多可上传20张')

  await tap('视频(1/5)')
  await longPress(screen.getByRole('button', { name: '视频1' }))
  await tap('删除')
  await see('未上传视频')
  answers.choose = []
  await tap('上传视频')
  await tap('拍摄')
  await vi.waitFor(() => expect(asked.at(-1)!.fields.maxSeconds).toBe(60))
})
