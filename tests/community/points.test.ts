import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { people } from '../../sandbox'
import { applications } from '../../sandbox/areas/community/points/applications'
import { exchanges } from '../../sandbox/areas/community/points/exchanges'
import { changeBalance } from '../../sandbox/core/money'
import { pause, restartApp, settle } from '../support/app'
import { owned } from '../support/balances'
import { changeReplyOnce } from '../support/changeReply'
import { holdUploads, photos } from '../support/pictures'
import { loseReply, refuseOnce } from '../support/presets'
import { field } from '../support/steps'
import { goToMidJune, isAt, onPanel, open, rows, total, turnWheel, type App } from './support'

const points = () => owned(3, 'sg_integral')
const [amountHint, reasonHint] = ['请输入积分数量', '请输入申请原因,最多100字']

async function addPicture(app: App, name: string) {
  app.answers.choose = photos(name)
  await app.press('添加图片')
}
async function fillIn(app: App) {
  await app.type(amountHint, '30')
  await app.type(reasonHint, ' 义卖 ')
}

describe('an application', () => {
  const store = 'social_group/applyStore'

  test('is checked field by field', async () => {
    const app = await open('integral')
    for (const [amount, reason, message] of [
      ['0', ' ', '请输入正确的积分数量'],
      ['05', ' ', '请输入正确的积分数量'],
      ['1.5', ' ', '请输入正确的积分数量'],
      ['1', ' ', '请输入申请积分项目'],
      ['100', '义卖', '请上传证明材料'],
    ] as const) {
      await app.type(amountHint, amount)
      await app.type(reasonHint, reason)
      await app.tap('提交')
      await app.see(message)
    }
    expect(app.sentTo(store)).toEqual([])
  })

  test('waits for its pictures, tries a failed one again, survives a refusal and is filed once', async () => {
    const app = await open('integral')
    const upload = holdUploads()
    await fillIn(app)
    await addPicture(app, 'bad')
    ;(await upload('bad')).fail()
    await app.see('点击重试')
    await addPicture(app, 'slow')
    refuseOnce(store, '今日申请已满')
    await app.tap('提交')
    await settle()
    expect(app.sentTo(store)).toEqual([])
    ;(await upload('slow')).pass()
    ;(await upload('bad')).pass()
    await app.see('今日申请已满')

    await pause()
    const button = await app.see('提交')
    await user.click(button)
    await app.see('提交成功')
    await pause()
    await user.click(button)
    await isAt('integralApplyRecord')
    const sent = {
      id: '',
      reason: ' 义卖 ',
      apply_integral: '30',
      'files[0]': expect.stringMatching(/^http.*\/uploads\//),
      'files[1]': expect.stringMatching(/^http.*\/uploads\//),
    }
    expect(app.sentTo(store)).toEqual([sent, sent])
  })

  test('without a reply opens the records over the form, which stays as it was and asks before a second', async () => {
    const app = await open('integral')
    await fillIn(app)
    await addPicture(app, 'a')
    loseReply(store)
    await app.tap('提交')
    await app.see('网络异常，请检查网络')
    await app.see('【审核中】义卖')
    app.back()
    await app.see('1/8')
    expect(field(amountHint).value).toBe('30')
    await app.tap('提交')
    await app.see('上次提交可能已经成功，仍要再次提交吗？')
    await app.tap('取消')
    await settle()
    expect(applications.filter(({ points }) => points === 30)).toHaveLength(1)
  })

  test('is read while under review, corrected once rejected, and then brings its points', async () => {
    const app = await open('integralApplyRecord')
    expect((await app.see('【已通过】在研读班做读书分享')).closest('button')).toBeNull()
    await app.tap('【审核中】为社区老人义务理发')
    await isAt('integralDetail?id=4')
    await app.see('3/8')
    await app.gone('提交')

    onPanel('application 4', 'Reject', { reason: '积分偏高' })
    app.back()
    await app.tap('【已拒绝】为社区老人义务理发')
    await app.see('积分偏高')
    await app.gone('记录')
    await app.type(amountHint, '40')
    await app.press('删除图片')
    await app.tap('提交')
    await app.see('修改成功')
    await app.see('【审核中】为社区老人义务理发')
    expect(applications.get(4)!.files).toHaveLength(2)
    onPanel('application 4', 'Approve')
    expect(points()).toBe(1320)
  })

  test('that loads late fills in only what has not been typed, and stores none of it', async () => {
    const prepare = () => {
      onPanel('application 4', 'Reject', { reason: '积分偏高' })
      refuseOnce('social_group/applyShow', '系统繁忙')
    }
    const { see, tap, type } = await open('integral?id=4', { prepare })
    await see('加载失败，点击重试')
    await type(amountHint, '40')
    await tap('加载失败，点击重试')
    await see('积分偏高')
    await see('3/8')
    expect([amountHint, reasonHint].map(hint => field(hint).value)).toEqual(['40', '为社区老人义务理发'])
    expect(localStorage.keptTexts ?? '').not.toContain('理发')
  })

  test('that is being corrected is still there after the phone has ended the app', async () => {
    const prepare = () => onPanel('application 4', 'Reject', { reason: '积分偏高' })
    const { type } = await open('integral?id=4', { prepare })
    await type(reasonHint, '为三位老人理发')
    await restartApp()
    await vi.waitFor(() => expect(field(reasonHint).value).toBe('为三位老人理发'))
  })
})

describe('an exchange', () => {
  const store = 'social_group/exchangeStore'

  async function chooseTier(app: App, shown: string, tier: string) {
    await app.tap(shown)
    await app.see('请选择')
    await turnWheel(0, tier)
    await user.click(document.querySelector('.van-picker__confirm')!)
    await app.gone('请选择')
  }

  test('takes the tier just chosen, once, and its reward shows when it is paid', async () => {
    goToMidJune()
    const app = await open('indexOld')
    await app.tap('兑换积分奖励')
    await chooseTier(app, '100', '500积分 60.00')
    const button = await app.see('确认')
    await user.click(button)
    await app.see('提交兑换申请成功')
    await pause()
    await user.click(button)
    await app.see('【待发放】兑换60.00元')
    expect(app.sentTo(store)).toEqual([{ integral: '500' }])
    expect(points()).toBe(780)

    onPanel('exchange 3', 'Pay out')
    app.back()
    await app.tap('积分奖励')
    await vi.waitFor(() => expect(rows()[0]).toMatch(/^500积分兑换奖励.*\+60\.00$/))
    expect(total()).toBe('70.00')
  })

  test.each([
    [99, '积分不足'],
    [100, '提交兑换申请成功'],
  ])('of 100 points out of %i says %s', async (left, message) => {
    const prepare = () => changeBalance(people.get(3)!, 'sg_integral', left - 1280, 'test')
    const { see, tap } = await open('reward', { prepare })
    await see('奖励金额：￥10.00元')
    await tap('确认')
    await see(message)
  })

  test('without a reply opens the records, and doesn’t go out again before the points are known', async () => {
    const app = await open('reward')
    await app.see('1280')
    for (const action of [store, 'social_group/integralHome']) loseReply(action)
    await app.tap('确认')
    await app.see('网络异常，请检查网络')
    await app.see('【待发放】兑换10.00元')
    app.back()
    await app.see('1280')
    await pause()
    await app.tap('确认')
    await app.see('1180')
    expect(exchanges.all).toHaveLength(3)
  })

  test('never takes the tier that has replaced a withdrawn one without being chosen', async () => {
    const app = await open('reward')
    await app.see('奖励金额：￥10.00元')
    onPanel('tiers', 'Offer', { tiers: 'things' })
    await app.tap('确认')
    await app.see('该兑换档位已下架')
    await app.see('请选择')
    expect(points()).toBe(1280)
  })

  test('offers no tier that the host didn’t send', async () => {
    const app = await open('reward', { prepare: () => refuseOnce('social_group/integralHome', '系统繁忙') })
    await app.see('重新加载')
    onPanel('tiers', 'Offer', { tiers: 'none' })
    await app.tap('重新加载')
    await app.see('暂无数据')
    await app.gone('确认')
  })

  test('names an amount of money, or describes the reward', async () => {
    const app = await open('indexOld')
    await app.see('1280')
    const exchange_setting = { exchange_way: '1', exchange_list: [{ integral: 5, val: '帆布包' }] }
    changeReplyOnce('integralHome', (home: object) => ({ ...home, exchange_setting }))
    await app.tap('兑换积分奖励')
    await app.see('兑换奖励：帆布包')
  })
})
