/*
 * Follows one live from the anchor's verification and booking to its replay and statistics, with
 * an anchor and a viewer on two phones. What one does is checked on the other's screen, and later
 * sections look for the traces of earlier ones: the password, the gift and the purchase return at
 * the end. The steps therefore work only in this order. Small helpers cope with pages that lie
 * under others and with lists that move.
 */
import type { Locator } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { enterPassword, expectVideos, pickFile, playsPast, press, seekTo, taps, type Phone } from './liveSteps.ts'
import { allowPermissions } from './permissions.mjs'
import { openPhone } from './phone.ts'

/**
 * Covered pages may hold a field with the same hint, so hidden ones are left out and the last
 * match is taken.
 */
const fill = ({ page }: Phone, hint: string, text: string) =>
  page.getByPlaceholder(hint).filter({ visible: true }).last().fill(text)
const open = ({ page }: Phone, route: string) => page.evaluate(route => (location.hash = `#/pages/${route}`), route)

/** Other tests start and end lives meanwhile, and the hall ignores a tap on tiles that have just moved. */
const tapTile = (phone: Phone, caption: string, opened: Locator) =>
  expect
    .poll(
      async () => {
        // Each try taps and gives the page 20 seconds to show what should open. Running out of
        // time becomes false instead of an error, so that the poll taps again; 90 seconds leave
        // room for about four tries.
        await phone.tap(caption)
        return opened.waitFor({ timeout: 20_000 }).then(
          () => true,
          () => false,
        )
      },
      { timeout: 90_000 },
    )
    .toBe(true)

test(
  'a new anchor books and holds a locked live; its replay and statistics tell what happened',
  { timeout: 600_000 },
  async () => {
    await allowPermissions(inject('address'), ['CAMERA', 'RECORD_AUDIO', 'READ_EXTERNAL_STORAGE'])
    const anchor = await openPhone('#/pages/tabBar/user', { as: '13800000005' })
    const viewer = await openPhone('#/pages/chat/chat/chat?username=users_5', { as: '13800000001' })
    // Always starts from the hall, whatever page she is on, so it can be used again after a step
    // has led her elsewhere.
    async function chooseInHall(entry: string) {
      await open(anchor, 'Live/showList')
      await anchor.see('澄岫直播间')
      await press(anchor, '更多操作')
      await taps(anchor, '开启直播', entry)
    }

    // She is verified, books tomorrow's live and shares it; he waits on its page.
    await chooseInHall('直播预约')
    // The first attempt to book leads to the verification instead, which is why the same entry is
    // chosen a second time once she has passed.
    await anchor.tap('去认证')
    await fill(anchor, '请填写身份证上的姓名', '陈守业')
    await fill(anchor, '请填写身份证号码', '53290119800101001X')
    await taps(anchor, '请勾选', '下一步', 'Passed', '立即开播')
    await anchor.page.waitForURL(/tabBar\/user/)
    await chooseInHall('直播预约')
    await anchor.tap('确定')
    await fill(anchor, '直播主题', '掌柜的第一场')
    await anchor.tap('发布')
    const booking = anchor.page.getByRole('article').filter({ hasText: '掌柜的第一场' })
    await tapTile(anchor, '澄岫直播预约', booking)
    await anchor.tap(booking.getByText('分享'))
    await taps(anchor, '澄岫好友', '山有木兮', '发送')
    await viewer.tap('掌柜的第一场')
    // He stays on this page from now on. The video expected after her start has to appear without
    // a tap of his.
    await viewer.see('主播：陈掌柜')

    // She fills her shelf, sets cover and password and starts: his page becomes the room.
    await anchor.page.waitForURL(/liveBooking/)
    await chooseInHall('直播')
    await taps(anchor, '商品', '导入更多商品')
    await fill(anchor, '输入进行搜索', '云朵抱枕')
    await anchor.tap('搜索')
    // Waits for the search to narrow the list to one row, as the steps below address the checkbox
    // without saying which.
    await expect.poll(() => anchor.page.getByRole('checkbox').count()).toBe(1)
    await expect
      .poll(async () => {
        await anchor.tap(anchor.page.getByRole('checkbox')) // rows ignore taps just after they have moved
        // The tap is repeated only while the box is unchecked; the first true ends it.
        return anchor.page.getByRole('checkbox').isChecked()
      })
      .toBe(true)
    await anchor.tap('确定')
    await anchor.see('置顶')
    await press(anchor, '关闭')
    await anchor.tap('添加封面')
    const cover = Buffer.from(await (await fetch(`${inject('address')}/files/pic/teddy-bear.png`)).arrayBuffer())
    await pickFile(anchor, '从相册选择', { name: 'cover.png', mimeType: 'image/png', buffer: cover })
    await anchor.tap(anchor.page.locator('button:has(.i-ri-edit-2-line)'))
    await anchor.page.locator('.page:not(.under) textarea').fill('抱枕专场')
    await taps(anchor, '确定', '更多', '观看范围', '密码：仅输入密码用户')
    await fill(anchor, '输入密码', '246810')
    await taps(anchor, '保存', '开始直播')
    // Nobody has asked him for the password set above; he needs it only for the replay.
    await expectVideos(viewer, 1)

    // He gives, grabs her packet and buys her goods.
    await taps(viewer, '送礼', '皇冠', '赠送')
    await anchor.page.getByLabel('礼物榜第1名').waitFor()
    await anchor.tap('红包')
    await anchor.page.getByText('当前能量余额：').filter({ hasText: '.' }).waitFor()
    await fill(anchor, '0.00', '8.88')
    await fill(anchor, '请输入红包个数', '1')
    await anchor.tap('发送红包')
    await enterPassword(anchor)
    await viewer.tap('开')
    // With one share, the whole 8.88 goes to him, and she must read the same line in her own room.
    await viewer.see('领取1/1个 共8.88元')
    await press(anchor, '直播间红包')
    await anchor.see('领取1/1个 共8.88元')
    await anchor.page.goBack()
    await viewer.page.goBack()
    await press(viewer, '商品')
    await press(viewer, '去购买')
    await viewer.tap(viewer.page.locator('footer').getByText('立即购买').filter({ visible: true }).first())
    await viewer.tap(viewer.page.locator('.van-popup').getByText('立即购买').filter({ visible: true }))
    await taps(viewer, '提交订单', '微信付款', '去支付', 'Paid')
    await viewer.see('支付成功')

    // She ends. He gets into the replay with the password, and it shows her camera.
    await press(anchor, '关闭直播间')
    await anchor.tap('确定')
    await anchor.see('本次直播结算信息')
    // What the gift was worth; his own statistics show the same amount at the end.
    await anchor.see('100.00')
    await viewer.page.goto(`${inject('address')}/#/pages/Live/showList`)
    // An address that differs only after the "#" doesn't load the document again, so this does,
    // and the app starts afresh in the hall.
    await viewer.page.reload()
    await viewer.tap('抱枕专场')
    await fill(viewer, '请输入直播间密码', '246810')
    await viewer.tap('进入直播间')
    await playsPast(viewer, 1)
    const segments = Number(await viewer.page.getByRole('slider').getAttribute('aria-valuemax'))
    // The slider's maximum turns 0.7 into a share of its length: with a maximum of 7 it would be a
    // tenth. The position read back may be less than 0.05 off.
    await expect.poll(await seekTo(viewer, 0.7 / segments)).toBeCloseTo(0.7, 1)

    // Her statistics name his gift and his purchase, and his own the same gift.
    await open(anchor, 'Live/statistics/statistics')
    await anchor.tap('直播打赏')
    await anchor.see('山有木兮 送出皇冠×1')
    await anchor.page.goBack()
    await anchor.tap('带货收益')
    await anchor.see('下单用户：山有木兮')
    // The same page serves both sides; he has to switch it to the viewer's part before his gift is
    // listed.
    await open(viewer, 'Live/statistics/statistics')
    await taps(viewer, '我是观众', '打赏：100.00元')
    await viewer.see('送出皇冠×1')
  },
)
