/*
 * Tests the store's list of comments and the page where a merchant reads, answers and reports one,
 * in both the online shop and the store. The pages run against the sandbox host, whose next answer
 * `nextShopCall` sets just before the tap that asks for it. Results are read from the screen, from
 * the recorded requests and from the host's `evaluations`.
 */
import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { evaluations } from '../../../sandbox/areas/mall/evaluations'
import { isAt } from '../../support/address'
import { pause } from '../../support/app'
import { inOnlineShop, inStore, nextShopCall } from '../backOffice'

/**
 * Counts rows by their 详情 button, and retries until the number fits.
 */
const rows = (count: number) => vi.waitFor(() => expect(screen.getAllByText('详情')).toHaveLength(count))
const replyBox = () => screen.getByPlaceholderText<HTMLTextAreaElement>('请输入你的回复')

test('a first page of ten does not end the list; its last page does', async () => {
  const { scrollDown, see, sentTo } = await inStore('storeManagement/discussManage')
  await rows(10)
  await scrollDown()
  await rows(20)
  await scrollDown()
  await rows(24)
  await see('没有更多了')
  await scrollDown()
  // 24 comments make pages of 10, 10 and 4. The scroll after the short page must not ask for a
  // fourth.
  expect(sentTo('store_comments/commentsList').map(({ page }) => page)).toEqual(['1', '2', '3'])
  expect(screen.getAllByLabelText('4星')[0]!.firstElementChild!.getAttribute('style')).toContain('--filled: 80%')
  await user.click(screen.getAllByText('详情')[0]!)
  await isAt('business/storeManagement/discussDetail?id=8002')
})

test.each([
  ['comments', inOnlineShop, 8001],
  ['store_comments', inStore, 8002],
])('a comment of "%s" is read and answered', async (controller, open, id) => {
  const { see, tap, type, gone, asked } = await open(`storeManagement/discussDetail?id=${id}`)
  await tap('+3')
  // The +3 mark opens all five pictures from the first one, not just the hidden ones.
  expect(asked.at(-1)).toMatchObject({ kind: 'preview', fields: { at: 0, images: { length: 5 } } })
  await type('请输入你的回复', '欢迎再来')
  nextShopCall(`${controller}/businessReply`, { msg: '含有敏感词' })
  await tap('回复')
  await see('含有敏感词')
  await pause()
  await tap('回复')
  await see('回复成功')
  await gone('回复')
  expect(evaluations.get(id)!.reply).toBe('欢迎再来')
})

test.each([0, 200])('a report is accepted with code %i; a refused one says why', async code => {
  const { see, tap, gone } = await inStore('storeManagement/discussDetail?id=8004')
  await see('商家回复：')
  expect(replyBox().value).toContain('抱歉让您久等了')
  await tap('举报')
  nextShopCall('store_comments/businessReport', { msg: '今日举报已达上限' })
  await tap('确定')
  await see('今日举报已达上限')
  expect(replyBox().readOnly).toBe(false)
  await pause()
  // `code` replaces the 400 that `nextShopCall` sets by default. Only acceptance locks the text;
  // after the refusal above it could still be edited.
  nextShopCall('store_comments/businessReport', { code, msg: '已提交' })
  await tap('确定')
  await see('已提交')
  await gone('确定')
  expect(replyBox().readOnly).toBe(true)
})
