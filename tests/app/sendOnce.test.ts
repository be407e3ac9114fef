import { expect, test, vi } from 'vitest'
import { keptText } from '@/common/data/keptText'
import { sendOnce } from '@/common/data/sendOnce'
import { Unanswered } from '@/config/request'
import { shown } from '@/kit/dialogs'

const success = { code: 200, msg: '' }
const lost = new Unanswered('failed')

async function answerQuestion(isYes: boolean) {
  await vi.waitFor(() => expect(shown.dialogs[0]?.content).toBe('上次提交可能已经成功，仍要再次提交吗？'))
  shown.dialogs[0]!.settle(isYes ? 1 : undefined)
}

test('after a lost answer the user decides whether to send again', async () => {
  const send = vi.fn().mockResolvedValue(success).mockRejectedValueOnce(lost)
  const add = sendOnce(send)
  await expect(add()).rejects.toBe(lost)
  for (const isYes of [false, true]) {
    const second = add().catch((error: Unanswered) => error.why)
    await answerQuestion(isYes)
    expect(await second).toEqual(isYes ? success : 'dropped')
  }
  await add() // the next record
  expect(send).toHaveBeenCalledTimes(3)
})

test.each<[string, () => Promise<unknown>, boolean]>([
  ['a reply without a code', async () => ({}), true],
  ['a refusal', async () => ({ code: 403, msg: '操作失败' }), false],
  ['an offline phone', () => Promise.reject(new Unanswered('offline')), false],
  ['a login that was given up', () => Promise.reject(new Unanswered('login')), false],
])('after %s it asks: %s', async (_, first, asks) => {
  const add = sendOnce(vi.fn().mockResolvedValue(success).mockImplementationOnce(first))
  await add().catch(() => {})
  const second = add()
  if (asks) await answerQuestion(true)
  expect(await second).toEqual(success)
})

test('the question stays with its text when the page opens again, and concerns no other text', async () => {
  const send = vi.fn().mockResolvedValue(success).mockRejectedValueOnce(lost)
  await expect(sendOnce(send, 'moment 1')()).rejects.toBe(lost)
  await sendOnce(send, 'moment 2')()
  const second = sendOnce(send, 'moment 1')()
  await answerQuestion(true)
  await second
  await sendOnce(send, 'moment 1')()
})

test('once the field has been emptied, the next text goes out without the question', async () => {
  const text = keptText('moment 3')
  const add = sendOnce(vi.fn().mockResolvedValue(success).mockRejectedValueOnce(lost), 'moment 3')
  text.value = '好看'
  await expect(add()).rejects.toBe(lost)
  text.value = ''
  text.value = '下周再来'
  expect(await add()).toEqual(success)
})
