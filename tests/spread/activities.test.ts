/*
 * Drives the pages for regional activities in the whole app, from filtering and editing to
 * sign-up, check-in, evaluation and sharing. A test opens the app through `openApp`, which resets
 * the sandbox first, then taps and types by the texts on the screen. Results are judged in three
 * places: what is shown, the fields that `sentTo` recorded, and the sandbox's own rows in
 * `outings` and `outingSignUps`. Some tests also change those rows by hand, to play the passing of
 * time or a second phone. Replies that are refused, lost or held back have to be arranged before
 * the input that sends the request.
 */
import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { codeOf } from '../../sandbox/areas/spread/checkIn'
import { outings, outingSignUps } from '../../sandbox/areas/spread/outings'
import { chooseArea, openAddress, tapTextIn } from '../form/steps'
import { isAt } from '../support/address'
import { openApp, pause, settle, shopper } from '../support/app'
import { holdReply } from '../support/holdReply'
import { photos } from '../support/pictures'
import { loseReply, refuseOnce } from '../support/presets'
import { cardWith, valueIn } from '../support/steps'

const member = '13800000002'

test('the confirmed region goes with every tab, also after an activity was created; one that was cancelled with none', async () => {
  const { see, gone, tap, sentTo } = await openApp('#/pages/spread/index', { as: shopper })
  const panel = () => screen.findByRole('dialog', { name: '筛选条件' })
  await tap('筛选')
  await chooseArea(await panel(), '浙江省')
  await tapTextIn(await panel(), '筛选')
  await gone('古城周末市集招募摊主')
  await see('龙井村采茶互助')
  await gone('区域选择')

  await tap('筛选')
  // A region that is picked and then cancelled: were it kept, the requests below would not carry
  // 330000, the one confirmed before.
  await chooseArea(await panel(), '云南省')
  await tap('取消')
  await user.click(screen.getByRole('tab', { name: '已报名' }))
  await see('查看详情')
  expect(sentTo('activity_region/signIndex')).toEqual([
    { page: '1', province_id: '330000', city_id: '', district_id: '' },
  ])

  // Imported only now: `openApp` loads the app's modules anew, so a copy imported at the top would
  // have listeners of its own, and the app would not hear the event.
  const { publish } = await import('@/kit/events')
  publish('onSpread', 'add')
  await see('暂无数据')
  expect(sentTo('activity_region/selfIndex')).toMatchObject([{ province_id: '330000' }])
})

test('only an activity that has not begun can be deleted, and a refusal keeps the question open', async () => {
  const { see, gone, tap } = await openApp('#/pages/spread/index?type=3', { as: shopper })
  const buttons = async (name: string) =>
    [...(await cardWith(name)).querySelectorAll('footer button')].map(button => button.textContent!.trim())
  // Neither of these two cards offers 删除, so the tap below can only mean another one, 古城茶叶试饮地推.
  expect(await buttons('带邻居赶喜洲早市')).toEqual(['编辑', '管理'])
  expect(await buttons('翠湖晨练点地推')).toEqual(['管理'])
  await tap('删除')
  await see('目前已有3人报名')
  refuseOnce('activity_region/destroy', '操作失败')
  await tap('确定')
  await see('操作失败')
  // Tapped again without opening the question anew, which works only if the refusal left it open.
  await tap('确定')
  await see('删除成功')
  await gone('古城茶叶试饮地推')
})

test('查看更多 takes the word that was searched for', async () => {
  const { see, tap, type } = await openApp('#/pages/spread/spreadSearch', { as: shopper })
  await tap('搜索')
  await see('请输入搜索内容')
  await type('活动名称、组长', '地推{Enter}')
  await see('查看更多(8)')
  // Typed but not searched for. The link must still carry 地推, the word that its count of 8 belongs
  // to.
  await type('活动名称、组长', '别的')
  await tap('查看更多(8)')
  await isAt('#/pages/spread/more?type=all&key=地推')
  await see('蜂蜜试吃进社区地推')
})

async function openSignUp() {
  const app = await openApp('#/pages/spread/detailReport?id=1', { as: member })
  await app.tap('立即报名')
  return app
}

test('the phone of an earlier sign-up takes the place of one that was typed before the name, not while it is looked up', async () => {
  const { type } = await openSignUp()
  await type('姓名', '林间小鹿{Tab}')
  await screen.findByDisplayValue(member)

  await type('联系电话', '137')
  await type('姓名', '林间小鹿{Tab}')
  await screen.findByDisplayValue(member)

  // Held before the name is entered, so that the phone is typed while the lookup is still under
  // way. The late answer must then leave 138 alone.
  const reply = holdReply('activity/signSearch')
  await type('姓名', '林间小鹿{Tab}')
  await type('联系电话', '138')
  await reply.deliver()
  expect(valueIn('联系电话')).toBe('138')
})

test('the phone that came with a name goes with it', async () => {
  const { type } = await openSignUp()
  await type('姓名', '林间小鹿{Tab}')
  await screen.findByDisplayValue(member)
  await type('姓名', '段青青{Tab}')
  // An empty field could also mean that the lookup is still running, so its reply is awaited
  // first.
  await settle()
  expect(valueIn('联系电话')).toBe('')
})

test('a sign-up needs the mark, and from the first page it ends on the tab 已报名', async () => {
  const { see, tap, type, sentTo } = await openSignUp()
  await type('姓名', '小鹿')
  await type('联系电话', member)
  await tap('报名')
  await see('请查看并同意协议')
  await tap('请勾选')
  await tap('报名')
  await see('活动报名成功')
  await tap('确定')
  await isAt('#/pages/spread/index?type=2')
  await see('古城周末市集招募摊主')
  // One entry in all, so the first tap, without the mark, sent nothing.
  expect(sentTo('activity_region/signStore')).toEqual([{ id: '1', name: '小鹿', mobile: member }])
})

test('after a lost answer to a sign-up the page shows what the host has', async () => {
  const { see, gone, tap, type, sentTo } = await openSignUp()
  await type('姓名', '小鹿')
  await type('联系电话', member)
  await tap('请勾选')
  // The host gets the sign-up, but its answer doesn't arrive. The page has to find out by itself
  // that it shows 已报名 now, and the single request counted at the end proves that the sign-up
  // wasn't sent twice.
  loseReply('activity_region/signStore')
  await tap('报名')
  await see('网络异常，请检查网络')
  await see('已报名')
  await gone('填写报名信息')
  expect(sentTo('activity_region/signStore')).toHaveLength(1)
})

test('a guest types undisturbed, and logs in as he signs up', async () => {
  const { see, tap, type, sentTo } = await openApp('#/pages/spread/detailReport?id=1')
  await tap('立即报名')
  await type('姓名', '小鹿')
  await type('联系电话', member)
  await tap('请勾选')
  await settle()
  await tap('报名')
  await tap('已阅读并同意')
  await tap('微信登录')
  await see('活动报名成功')
  // Only the last request counts, as the tap made while logged out may have sent one too.
  expect(sentTo('activity_region/signStore').at(-1)).toEqual({ id: '1', name: '小鹿', mobile: member })
})

test('an activity under way sends nothing but its end, and the list reads again', async () => {
  const { see, tap, sentTo } = await openApp('#/pages/spread/index?type=3', { as: shopper })
  await tapTextIn(await cardWith('带邻居赶喜洲早市'), '编辑')
  expect(await screen.findByDisplayValue('带邻居赶喜洲早市')).toHaveProperty('disabled', true)
  await tap('开始时间')
  await see('不支持修改')
  await tap('保存')
  await see('活动修改成功')
  await tap('确定')
  await isAt('#/pages/spread/index?type=3')
  // `toEqual` fails on any further field, so a name or a start that went along would be noticed.
  expect(sentTo('activity_region/update')).toEqual([{ id: '2', end_at: expect.stringMatching(/:00$/) }])
  // Once on opening, once after the change.
  expect(sentTo('activity_region/selfIndex')).toHaveLength(2)
})

test('an activity that begins while its form is open is refused by the host, and the form stays as typed', async () => {
  const { see, tap, type } = await openApp('#/pages/spread/edit?id=3&status=0', { as: shopper })
  await screen.findByDisplayValue('古城茶叶试饮地推')
  await type('请输入活动名称', '古城试茶')
  // Moves the start a minute into the past in the sandbox only. The form was loaded with the old
  // start, so the refusal has to come from the host.
  outings.get(3)!.startsAt = Date.now() - 60_000
  await tap('保存')
  await see('活动已开始，只能修改结束时间')
  await settle()
  expect(valueIn('请输入活动名称')).toBe('古城试茶')
})

test('a correction keeps the place and time that were changed on another phone meanwhile', async () => {
  const { see, tap, type, sentTo } = await openApp('#/pages/spread/edit?id=3&status=0', { as: shopper })
  await screen.findByDisplayValue('古城茶叶试饮地推')
  const stored = outings.get(3)!
  const changes = { address: '人民路', latitude: 25.7, startsAt: stored.startsAt + 3_600_000 }
  // Done after the form has loaded, so the page still holds the old place and time. Saving those
  // along with the new name would undo these changes.
  Object.assign(stored, changes)
  await type('请输入活动名称', '古城试茶')
  await tap('保存')
  await see('活动修改成功')
  expect(sentTo('activity_region/update')).toHaveLength(1)
  expect(outings.get(3)).toMatchObject({ ...changes, name: '古城试茶' })
})

test('another district changes neither the address nor the point on the map', async () => {
  const { see, tap, sentTo } = await openApp('#/pages/spread/edit?id=3&status=0', { as: shopper })
  await screen.findByDisplayValue('复兴路')
  await tap('主办市区')
  for (const name of ['浙江省', '杭州市', '西湖区']) await user.click((await screen.findAllByText(name)).at(-1)!)
  await tap('确定')
  await see('浙江省-杭州市-西湖区')
  await tap('保存')
  await see('活动修改成功')
  const { longitude, latitude } = outings.get(3)!
  // Form fields travel as text, so the row's numbers are turned into strings to compare them.
  const place = { district_id: '330106', address: '复兴路', longitude: String(longitude), latitude: String(latitude) }
  expect(sentTo('activity_region/update')).toMatchObject([place])
})

test('a late check-in gets its picture, and a second one is refused', async () => {
  const { see, tap } = await openApp('#/pages/spread/index', { as: member })
  await see('我要创建')
  // The code comes from the sandbox, for activity 2, and is encoded because it is a value within
  // the query.
  const page = `/pages/spread/signInfo?type=1&q=${encodeURIComponent(codeOf('act_r_si', outings.get(2)!))}`
  await openAddress(page)
  await see('签到确认')
  await tap('确认签到')
  expect((await screen.findByAltText('签到结果')).getAttribute('src')).toMatch(/meeting\/s2\.png$/)
  await tap('确定')
  await isAt('#/pages/spread/index')
  await pause()
  await openAddress(page)
  await tap('确认签到')
  await see('您已签到，请勿重复签到')
})

test("an evaluation that didn't load can't be published; one that was shows in the leader's list", async () => {
  const { see, gone, tap, type, back } = await openApp('#/pages/spread/detailMy?id=4', { as: shopper })
  await tap('报名人员')
  // Meant for the first opening alone: the second one below gets a real answer and can be
  // published.
  refuseOnce('activity_region/evaluationShow', '操作失败')
  await tapTextIn(await cardWith('杨秀兰'), '评估')
  await see('重新加载')
  await gone('发布')
  back()
  await isAt('#/pages/spread/detailMy?id=4')

  await tapTextIn(await cardWith('杨秀兰'), '评估')
  await type('请输入岗位', '收银')
  await tap('已签到')
  await tap('未签到')
  await tap('发布')
  await see('评估成功')
  await tap('确定')
  await see('收银')
  await see('无效：2人')
  // `goal_count` and `evaluation_name` were not typed here, so they show that fields left
  // untouched are stored as well.
  expect(outingSignUps.get(22)).toMatchObject({
    checkIn: 0,
    evaluation: { goal_count: '20', evaluation_name: '周小满' },
  })
})

test('an evaluation keeps the check-out of an attendee who left while it was written', async () => {
  const { see, tap, type } = await openApp('#/pages/spread/appraise?id=22&name=杨秀兰', { as: shopper })
  await type('请输入岗位', '收银')
  // The page has read the attendee by now. Publishing must not write back the check-out that it
  // knew then.
  outingSignUps.get(22)!.checkOut = 2
  await tap('发布')
  await see('评估成功')
  expect(outingSignUps.get(22)).toMatchObject({ checkOut: 2, evaluation: { job_name: '收银' } })
})

test('an attendee reads his own evaluation and changes no gallery', async () => {
  const { see, gone, tap } = await openApp('#/pages/spread/detailHasReport?id=5', { as: shopper })
  await tap('市场风采')
  await see('照片')
  await gone('上传照片')
  await tap('报名人员')
  await tap('查看评估')
  for (const text of ['已签到', '23盒', '暂无内容']) await see(text)
})

test("the leader's codes follow the clock, and his photos go to the host joined by commas", async () => {
  const { see, tap, answers, sentTo } = await openApp('#/pages/spread/detailMy?id=13', { as: '13800000003' })
  await tap('签到/签退')
  await see('报名用户扫码签到')
  await see(/^签退时间：\d{4}/)
  await tap('市场风采')
  answers.choose = photos('a', 'b')
  await tap('上传照片')
  await tap('从相册选择')
  await see('照片(2/20)')
  // Exactly one comma with an address on either side: two photos, two addresses, one field.
  expect(sentTo('activity_region/fileStore')[0]!.value).toMatch(/^http[^,]+,http[^,]+$/)
})

test('sharing stores the card for chats and sends WeChat the picture as it is', async () => {
  const { tap, asked } = await openApp('#/pages/spread/detailReport?id=1', { as: member })
  await tap('分享')
  expect(JSON.parse(localStorage.getItem('shareData')!)).toMatchObject({ source: 'spread', id: '1', intro: '地推互助' })
  await tap('微信好友')
  // While the last request is another one or there is none, the check fails and is tried again.
  await vi.waitFor(() =>
    expect(asked.at(-1)!.fields).toMatchObject({
      image: expect.stringMatching(/wxShare\.png$/),
      path: '/pagesTemplate/template/spread/detailReport?id=1',
    }),
  )
})
