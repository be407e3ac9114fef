import { expect, test, vi } from 'vitest'
import { userFollows } from '../../../sandbox/areas/live/audience'
import { log } from '../../../sandbox/core/log'
import { openApp, settle, shopper } from '../../support/app'
import { nextCall } from '../../support/presets'
import { rowOf, tapOnCard } from '../../support/steps'
import { shownTexts } from '../support'

test('a fan is followed back and unfollowed without opening the row; the follows have no buttons', async () => {
  const app = await openApp('#/pages/Live/fans?type=2&id=', { as: shopper })
  await tapOnCard('林间小鹿', '+ 关注')
  await (await rowOf('林间小鹿')).findByText('已关注')
  expect(userFollows.has(1, 2)).toBe(true)
  await tapOnCard('林间小鹿', '已关注')
  await app.tap('确定')
  await (await rowOf('林间小鹿')).findByText('+ 关注')
  expect(location.hash).toContain('Live/fans')
  await app.tap('关注 2')
  await app.see('果园阿亮')
  expect(shownTexts(/^(已|\+ )关注$/)).toEqual([])
})

test.each([
  ['1001', 1, 'delay'],
  ['1001', 1, 'http502'],
  ['', 0, 'delay'],
] as const)(
  'blocking with the room "%s" sends %i signals (%s), and the black list follows',
  async (rid, signals, does) => {
    const app = await openApp(`#/pages/Live/black?rid=${rid}`, { as: shopper })
    await app.see('黑名单（0）')
    await app.tap('添加黑名单')
    await app.gone('黑名单（0）')
    await app.type('搜索用户昵称或ID', '1712')
    await app.tap('搜索')
    nextCall('user_blacklist/store', { msg: '操作失败', does })
    await app.tap('添加')
    await app.see('已添加')
    await settle()
    const sentSignals = () =>
      log().filter(({ what, sent }) => what === 'sendMessage' && JSON.stringify(sent).includes('outroom'))
    await vi.waitFor(() => expect(sentSignals()).toHaveLength(signals))
    app.back()
    await app.see('黑名单（1）')
    await app.tap('移除')
    await app.see('黑名单（0）')
  },
)
