import { within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { evaluationsOf } from '../../sandbox/areas/mall/evaluations'
import { orders } from '../../sandbox/areas/order/orders'
import { isAt } from '../support/address'
import { restartApp, settle } from '../support/app'
import { holdUploads, photos } from '../support/pictures'
import { cards, declineSecondTry, tapIn } from '../support/steps'
import { nextOrderCall, openOrderList } from './support'

const store = 'order_operate/commentStore'

/** The form of an order with two lines, over a list that also holds another order. */
async function openForm(prepare?: () => unknown) {
  const app = await openOrderList(2019, 1006)
  prepare?.()
  await tapIn((await cards(2))[0]!, '评价')
  await app.see('发布')
  const lines = await cards(2)
  const write = (index: number, text: string) => user.type(within(lines[index]!).getByRole('textbox'), text)
  async function addPhoto(index: number, name: string) {
    app.answers.choose = photos(name)
    await tapIn(lines[index]!, '添加图片')
    await app.tap('从相册选择')
    await settle()
  }
  return { ...app, lines, write, addPhoto }
}

test('every line needs a comment; stars, texts and pictures then stand under the goods, once', async () => {
  const { see, tap, lines, write, addPhoto, sentTo, asked } = await openForm()
  const uploadOf = holdUploads()
  await write(0, '很香')
  await tapIn(lines[0]!, '3星', 'radio')
  await addPhoto(0, 'tea')
  expect(asked.at(-1)!.fields).toMatchObject({ count: 1, compressed: true })
  await tap('发布')
  await see('请填写评价内容')

  await write(1, ' ')
  await tap('发布')
  await settle()
  expect(sentTo(store)).toEqual([])
  ;(await uploadOf('tea')).pass()
  await see('评价成功')
  await user.click(await see('发布'))
  await see('已完成')
  await see('待评论')

  const [first, second] = orders.get(2019)!.lines.map(line => line.goods)
  const images = [expect.stringMatching(/^http.*\/files\/uploads\//)]
  expect(sentTo(store)).toEqual([
    {
      order_id: 2019,
      goods_comments: [
        { goods_id: first!.id, star: 3, content: '很香', images },
        { goods_id: second!.id, star: 5, content: ' ', images: [] },
      ],
    },
  ])
  expect(evaluationsOf(first!)[0]).toMatchObject({ text: '很香', pictures: images })
})

test('what is written about each line outlasts the app with its stars, until it is published', async () => {
  const { lines, write } = await openForm()
  await write(0, '很香')
  await write(1, '有点苦')
  await tapIn(lines[1]!, '1星', 'radio')
  const { tap, see, sentTo } = await restartApp()
  const texts = async () => (await cards(2)).map(line => within(line).getByRole<HTMLTextAreaElement>('textbox').value)
  expect(await texts()).toEqual(['很香', '有点苦'])
  await tap('发布')
  await see('评价成功')
  expect(await texts()).toEqual(['', ''])
  expect(sentTo(store)).toMatchObject([{ goods_comments: [{ star: 5 }, { star: 1 }] }])
})

test('goods that are not rated keep five stars, and a refusal keeps all that was entered', async () => {
  const { see, tap, lines, write, sentTo } = await openForm(
    () => (orders.get(2019)!.lines[0]!.goods.source = 'integral'),
  )
  await tapIn(lines[0]!, '1星', 'radio')
  await write(0, '好')
  await write(1, '也好')
  nextOrderCall('commentStore', {})
  await tap('发布')
  await see('评价失败')
  await tap('发布')
  await see('评价成功')
  const [refused, accepted] = sentTo(store)
  expect(accepted).toEqual(refused)
  expect(accepted).toMatchObject({ goods_comments: [{ star: 5 }, { star: 5 }] })
})

test('the tile that adds pictures goes at nine and returns when one is deleted', async () => {
  const { lines, addPhoto, press } = await openForm()
  const addTile = () => within(lines[0]!).queryByRole('button', { name: '添加图片' })
  for (let count = 0; count < 9; count++) await addPhoto(0, 'tea')
  expect(addTile()).toBeNull()
  await press('删除图片')
  expect(addTile()).not.toBeNull()
})

test('after a lost answer the order list shows the evaluation, and the form asks before it sends another', async () => {
  const { see, tap, back, write, sentTo } = await openForm()
  await write(0, '只此一次')
  await write(1, '好')
  nextOrderCall('commentStore', { does: 'http502' })
  await tap('发布')
  await see('网络异常，请检查网络')
  await declineSecondTry('发布')
  expect(sentTo(store)).toHaveLength(1)
  back()
  await see('已完成')
})

test('an evaluation that ends after the user has moved on to another order leaves that order and its page alone', async () => {
  const { see, tap, back, write, addPhoto, sentTo } = await openForm()
  const uploadOf = holdUploads()
  await write(0, '好')
  await write(1, '好')
  await addPhoto(0, 'tea')
  await tap('发布')
  back()
  await tap('离开')
  await see('我的订单')
  await tapIn((await cards(2))[1]!, '评价')
  await isAt('template/AftersalesService/discuss?order_id=1006&is_under=1')
  ;(await uploadOf('tea')).pass()
  await vi.waitFor(() => expect(sentTo(store)).toHaveLength(1))
  await see('评价成功')
  back()
  await see('我的订单')
  const [evaluated, other] = await cards(2)
  await within(evaluated!).findByText('已完成')
  expect(other!.textContent).toContain('待评论')
})
