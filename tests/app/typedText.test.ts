import user from '@testing-library/user-event'
import { afterEach, expect, test } from 'vitest'
import { shown } from '@/kit/dialogs'
import { readTypedText } from '@/kit/typedText'

let ending = new AbortController()
afterEach(() => ending.abort())

function openField(attributes: string) {
  ending = new AbortController()
  readTypedText(ending.signal)
  document.body.innerHTML = `<input ${attributes}>`
  const field = document.querySelector('input')!
  const heard: string[] = []
  field.addEventListener('input', () => heard.push(field.value))
  field.focus()
  return { field, heard }
}

const [phone, code, amount] = [
  'inputmode="tel"',
  'inputmode="numeric" autocomplete="one-time-code"',
  'inputmode="decimal"',
]
const [account, noWords] = ['inputmode="email"', 'spellcheck="false"']

test.each([
  [phone, '139 1234 5678', '13912345678'],
  [phone, '+86 139-1234-5678', '13912345678'],
  [phone, '\u202d１３９１２３４５６７８\u202c', '13912345678'],
  [code, ' 12-34 ', '1234'],
  [amount, '¥10', '10'],
  [amount, '10元', '10'],
  [amount, '１０．５', '10.5'],
  [amount, '￥1,280.50', '1280.50'],
  [amount, '1,234,567', '1234567'],
  [amount, '.5', '0.5'],
  [amount, '1,28', '1,28'],
  [amount, '十块五', '十块五'],
  [account, '+86 139 1234 5678 ', '13912345678'],
  [account, ' 86-139@ｑｑ.com', '86-139@qq.com'],
  ['type="search"', '139 1234 5678', '13912345678'],
  ['type="search"', '小熊 40 cm', '小熊 40 cm'],
  [noWords, '530102 19900307 001x', '53010219900307001x'],
  ['type="password" inputmode="numeric"', '１ 2', '１ 2'],
  ['type="password" inputmode="numeric" spellcheck="false"', ' １2', '12'],
  ['', ' ￥10 ', ' ￥10 '],
])('%s reads "%s" as "%s", pasted or typed', async (attributes, text, read) => {
  const pasted = openField(attributes)
  await user.paste(text)
  expect(pasted.heard).toEqual([read])
  ending.abort()
  const typed = openField(attributes)
  await user.keyboard(text)
  expect(typed.field.value).toBe(read)
})

test('a limit counts what was read, and a pasted text is not cut without a word', async () => {
  const { field } = openField('spellcheck="false" maxlength="4"')
  await user.paste('ab\u3000cd ')
  expect([field.value, field.maxLength, shown.toast.text]).toEqual(['abcd', 4, ''])
  field.setSelectionRange(1, 1)
  await user.paste('xyz')
  expect([field.value, field.maxLength]).toEqual(['abcd', 4])
  expect(shown.toast.text).toBe('最多4个字符，多出的没有填入')
})

test('a digit too many is ignored, and typing goes on where the caret was', async () => {
  const { field } = openField(phone)
  await user.keyboard('139123456789')
  expect(field.value).toBe('13912345678')
  field.setSelectionRange(3, 4)
  await user.keyboard(' 0')
  expect([field.value, field.selectionEnd]).toEqual(['13902345678', 4])
})

test('a comma becomes a decimal point when the next tap ends an amount', async () => {
  const { field, heard } = openField(amount)
  await user.keyboard('1,5')
  await user.click(document.body)
  expect([field.value, heard.at(-1)]).toEqual(['1.5', '1.5'])
})

test('the 0 of an amount can be replaced', async () => {
  const { field } = openField(amount)
  await user.keyboard('0.5')
  field.setSelectionRange(1, 1)
  await user.keyboard('{Backspace}1')
  expect(field.value).toBe('1.5')
})
