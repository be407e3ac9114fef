/*
 * Lets the engine of iPhones go live without AudioEncoder, and checks that a viewer on another
 * phone gets the video. The encoder is removed before the route changes, so the live page never
 * finds it.
 */
import { expect, onTestFinished, test } from 'vitest'
import { expectVideos } from './liveSteps.ts'
import { openPhone } from './phone.ts'
import { allow, sandboxAddress } from './sandbox.ts'
import { openIphone } from './webkit.ts'

test("an iPhone's live is seen and heard", async () => {
  await allow('CAMERA', 'RECORD_AUDIO')
  const anchor = await openIphone()
  onTestFinished(anchor.close)
  await anchor.open(await sandboxAddress(), 'pages/template/set/set')
  await anchor.run(() => {
    // iPhones have it from iOS 26 on; in WebKitGTK it crashes.
    Reflect.deleteProperty(window, 'AudioEncoder')
    location.hash = '#/pages/Live/index'
  })
  // Clicks the start button whenever it is there, so a click that came too early is repeated a
  // second later. The share button ends the polling.
  const startsLive = () =>
    anchor.run(() => {
      const buttons = [...document.querySelectorAll('button')]
      buttons.find(({ textContent }) => textContent === '开始直播')?.click()
      return buttons.some(({ textContent }) => textContent === '分享')
    })
  await expect.poll(startsLive, { interval: 1000 }).toBe(true)
  const viewer = await openPhone('#/pages/Live/play?liveId=1001', { as: '13800000002' })
  await expectVideos(viewer, 1)
})
