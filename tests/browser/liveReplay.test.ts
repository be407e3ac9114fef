import { expect, test } from 'vitest'
import { playReplay, seekTo } from './liveSteps.ts'
import { openPhone } from './phone.ts'

test.each([
  ['MP4', 101, 0.9, '第3段，共3段'],
  ['HLS', 105, 0.7, '民谣阿七'],
])('a replay as %s plays and seeks', async (_, id, part, text) => {
  const phone = await openPhone('#/pages/tabBar/user', { as: '13800000001' })
  await playReplay(phone, 0, () => phone.page.evaluate(id => (location.hash = `#/pages/Live/playVideo?id=${id}`), id))
  await expect.poll(await seekTo(phone, part)).toBeCloseTo(0.7, 1)
  await phone.see(text)
})
