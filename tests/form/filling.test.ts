import { screen, within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { field } from '../../sandbox/areas/form/fields'
import { fillouts, forms } from '../../sandbox/areas/form/forms'
import { logEntries } from '../../sandbox/areas/form/log'
import { isAt } from '../support/address'
import { openApp, pause, restartApp, settle, shopper } from '../support/app'
import { holdUploads, photos } from '../support/pictures'
import { loseReply, refuseOnce } from '../support/presets'
import { chooseArea, confirmForm, openAddress, question, tapTextIn } from './steps'

const member = '13800000002'
const dali = ['云南省', '大理白族自治州', '大理市']
const onlyFields =
  (...fields: ReturnType<typeof field>[]) =>
  () =>
    (forms.get(12)!.fields = fields)
const button = async (title: string, name: string) => within(await question(title)).queryByRole('button', { name })

test('a form names what is missing, then sends every kind of answer, and shows them again', async () => {
  const { see, gone, tap, press, type, answers, sentTo } = await openApp('#/pages/form/form?id=41', { as: member })
  await see('今年的春茶到了，请大家来尝第一泡。')
  await gone('不能为空')
  await tap('提交')
  await see('姓名不能为空')
  await see('请选择地址')

  await type('请输入姓名', '小鹿')
  expect((await question('姓名')).textContent).not.toContain('不能为空')
  await type('请输入手机号', member)
  await tap('下午场')
  await tap('普洱')
  await tap('1人')
  await tap('2人')
  const birthday = await question('生日')
  await tapTextIn(birthday, '请选择日期')
  await tapTextIn(birthday, '确认')
  await chooseArea(await question('所在地区'), ...dali)
  answers.choose = photos('me')
  await press('添加图片')
  await tap('从相册选择')
  await screen.findByRole('button', { name: '查看图片' })
  expect(await button('个人照片', '添加图片')).toBeNull()
  await tap('提交')
  await confirmForm()

  await isAt('#/pages/form/result?t=周末茶会&id=41')
  await see('提交成功，感谢您的参与。')
  const day = expect.stringMatching(/^\d{4}-\d\d-\d\d$/)
  const photo = [expect.stringMatching(/^http.*\/files\/uploads\//)]
  expect(sentTo('survey/submit').map(({ detail }) => JSON.parse(detail!))).toEqual([
    ['小鹿', member, '下午场', ['普洱', '滇红'], '2人', day, '', '', dali, photo, ''],
  ])

  await openAddress(`#/pages/form/formDetail1?id=${fillouts.all.at(-1)!.id}`)
  await see('小鹿')
  await see('大理市')
  expect(screen.getAllByRole('checkbox', { checked: true }).map(box => box.textContent!.trim())).toEqual([
    '普洱',
    '滇红',
  ])
  await gone('提交')
})

test('two areas keep their own choices, from one list of provinces, also when the phone ends the app', async () => {
  const { sentTo: sentBefore } = await openApp('#/pages/form/form?id=12', {
    as: member,
    prepare: onlyFields(field('area', '户籍'), field('area', '现居')),
  })
  const [first, second] = [await question('户籍'), await question('现居')]
  await chooseArea(first, ...dali)
  await chooseArea(second, '浙江省', '杭州市')
  await chooseArea(second, '四川省')
  expect(sentBefore('cart/getAreaDatas').filter(({ level }) => level === '1')).toHaveLength(1)

  // Its questions may not come before the phone ends the app again.
  await (await restartApp(undefined, { offline: true })).see('重新加载')
  const { tap, see, sentTo } = await restartApp()
  await see('大理市')
  await see('四川省')
  await tap('提交')
  await confirmForm()
  await isAt('#/pages/form/result?t=有奖问卷&id=12')
  expect(JSON.parse(sentTo('survey/submit')[0]!.detail!)).toEqual([dali, ['四川省', '', '']])
})

test('a picture that is too large stays on the phone; no form goes out without one whose upload fails', async () => {
  const { see, gone, tap, press, answers, sentTo } = await openApp('#/pages/form/form?id=12', {
    as: member,
    prepare: onlyFields(field('images', '照片', { require: 1, max_count: 1, max: 1 })),
  })
  const upload = holdUploads()
  async function add(size: number) {
    answers.choose = photos('a').map(photo => Object.defineProperty(photo, 'size', { value: size }))
    await press('添加图片')
    await tap('从相册选择')
  }
  await add(1025)
  await see('图片最大支持1KB')
  await add(1024)
  await see('上传中')
  ;(await upload('a')).fail()
  await see('点击重试')
  expect(await button('照片', '添加图片')).not.toBeNull()
  await tap('提交')
  ;(await upload('a')).fail()
  await see('上传失败')
  await gone('请确认填写内容是否正确')

  await tap('提交')
  ;(await upload('a')).pass()
  await confirmForm()
  await vi.waitFor(() => expect(JSON.parse(sentTo('survey/submit')[0]!.detail!)[0]).toHaveLength(1))
})

async function sendOpinion(prepareHost: () => unknown) {
  const app = await openApp('#/pages/form/form?id=12', { as: member })
  await app.type('写几句吧', '茶很好，人也好')
  await settle()
  prepareHost()
  await app.tap('提交')
  await confirmForm()
  return app
}

test('after a refusal the answers stay, and nothing is read or sent again', async () => {
  const { see, sentTo } = await sendOpinion(() => refuseOnce('survey/submit', '操作失败'))
  await see('操作失败')
  await pause()
  screen.getByDisplayValue('茶很好，人也好')
  expect([sentTo('survey/submit').length, sentTo('survey/detail').length]).toEqual([1, 1])
  expect(localStorage.getItem('formResult')).toBeNull()
})

test('after a lost answer the joined forms show the answers, and the form asks before it sends them again', async () => {
  const { see, back, tap, sentTo } = await sendOpinion(() => loseReply('survey/submit'))
  await see('有奖问卷')
  await isAt('#/pages/form/activity')
  back()
  await tap('提交')
  await confirmForm()
  await see('上次提交可能已经成功，仍要再次提交吗？')
  await tap('取消')
  expect(sentTo('survey/submit')).toHaveLength(1)
})

test('an exam is marked and ranked, and its review lists what was wrong', async () => {
  const { see, gone, tap, type, asked } = await openApp('#/pages/form/form?id=31', { as: member })
  await type('请输入姓名', '小鹿')
  for (const option of ['云南', '龙井', '碧螺春']) await tap(option)
  await type('请输入作者', '李白')
  await type('请输入答案', '一苦二甜三回味')
  await tap('提交')
  await confirmForm()

  await isAt('#/pages/form/resultExam?t=茶文化知识测验&id=31')
  for (const text of ['60', '第2名', '共5题', '100分', '4人']) await see(text)
  await tap('查看答案')
  await see('2、普洱茶产自哪个省')
  await tap('错题集')
  await see('2、《茶经》的作者')
  await see('陆羽')
  await gone('回答正确')
  await tap('收起答案')
  await tap('查看答案')
  await see('1、冲泡绿茶的水温')
  await tap('退出')
  expect(asked.map(({ kind }) => kind)).toContain('quit')
})

test('a form that is switched off says so and leaves', async () => {
  const { see, tap } = await openApp('#/pages/form/activity', { as: member })
  await see('茶会报名')
  await openAddress('#/pages/form/form?id=43')
  await see('该表单已停用')
  await tap('知道了')
  await isAt('#/pages/form/activity')
})

test('missing answers and a position that is no number cost only their own content', async () => {
  const { see } = await openApp('#/pages/form/formDetail1?id=1', {
    as: shopper,
    prepare() {
      fillouts.get(1)!.answers = ['木兮', ['no text'], '', 'no list']
      forms.get(41)!.place = { address: '复兴路', latitude: 'north', longitude: '' }
    },
  })
  await see('木兮')
  await see('复兴路')
  await see(/11、留言/)
  expect(screen.queryByRole('button', { name: '在地图中查看' })).toBeNull()
  expect(screen.queryAllByRole('checkbox', { checked: true })).toEqual([])
})

test('the work log tests only its texts, leaves the source of a picture to the phone, and sends by key', async () => {
  const { see, tap, press, type, answers, asked, sentTo } = await openApp('#/pages/form/logForm', { as: '13800000003' })
  await type('请输入走访地点', '古城北门外的早市和两家茶室')
  await type('没有请填“无”', '无')
  await tap('提交')
  await see('拜访人数不能为空')
  await type('请输入人数', '12')
  await type('请输入今日总结', ' ')
  answers.choose = []
  await press('添加图片')
  await settle()
  expect(asked.find(({ kind }) => kind === 'choose')!.fields).not.toHaveProperty('source')
  await user.click(await see('提交'))
  await confirmForm()

  await see('"日志"提交成功，感谢您对我们的支持。')
  expect(sentTo('market_log/submit')).toEqual([
    {
      day: '',
      place: '古城北门外的早市和两家茶室',
      area: ['', '', ''],
      phone: '无',
      visits: '12',
      ways: ['地推'],
      photos: [],
      summary: ' ',
    },
  ])
  expect(logEntries.all).toHaveLength(1)
})

test('a work log that is refused restarts at the home tab', async () => {
  const { see, tap } = await openApp('#/pages/form/logForm', { as: member })
  await see('您没有填写日志的权限')
  await tap('知道了')
  await isAt('#/pages/tabBar/index')
})
