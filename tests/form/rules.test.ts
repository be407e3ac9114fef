import { expect, test } from 'vitest'
import type { Answer, Numeric } from '@/areas/form/api'
import { pictureLimit } from '@/areas/form/fields/pictureLimit'
import { prepareField, valid } from '@/areas/form/fields/types'
import { choice, field } from '../../sandbox/areas/form/fields'

const fill = { mode: 'fill' } as const
const two = ['a', 'b']
const numeric = { value: 'numeric' }

test.each<[type: string, rules: Record<string, Numeric>, value: Answer, tip?: string, toast?: string]>([
  ['text', { require: '1' }, '', '不能为空', '题不能为空'],
  ['text', { require: 1 }, ' '],
  ['text', { scope: 1, min: 2, value: 'mobile' }, ''],
  ['text', { scope: '1', min: '10' }, '二字', '最少输入10个字', '题最少输入10个字'],
  ['textarea', { scope: 1, max: '1' }, '二字', '最多输入1个字', '题最多输入1个字'],
  ['textarea', { scope: 0, max: 1 }, '二字'],
  ['textarea', { scope: 1, max: '' }, '二字'],
  ['text', { value: 'mobile' }, '16612345678'],
  ['text', { value: 'mobile' }, '15412345678', '您输入的电话号码格式错误'],
  ['text', { value: 'mobile' }, '19412345678', '您输入的电话号码格式错误'],
  ['text', { value: 'mobile' }, '138000000012', '您输入的电话号码格式错误'],
  ['text', { value: 'email' }, 'a+b.c@d-e.f1'],
  ['text', { value: 'email' }, 'a..b@c.d', '您输入的邮箱格式错误'],
  ['text', { value: 'email' }, 'a@b-c', '您输入的邮箱格式错误'],
  ['text', { value: 'idcard' }, '53290119920516001x'],
  ['text', { value: 'idcard' }, '5329011992051600', '您输入的身份证格式错误'],
  ['text', { ...numeric, unsigned_int: 1 }, '0', '必须输入正整数', '题必须输入正整数'],
  ['text', { unsigned_int: 1 }, '0'],
  ['text', { ...numeric, keep_two: 1 }, '0.05'],
  ['text', { ...numeric, keep_two: 1 }, '012.00', '必须输入小数点后两位', '题必须输入小数点后两位'],
  ['text', { ...numeric, keep_two: 1, unsigned_int: 1 }, '1.00', '必须输入正整数', '题必须输入正整数'],
  ['datetime', { require: 1 }, '', '不能为空', '题不能为空'],
  ['images', { require: 1, count: 2 }, [], '请上传图片', '请上传题'],
  ['images', { count: '3', max_count: 1 }, two, '请上传3张图片', '题请上传3张'],
  ['images', { count: 0, max_count: 1 }, two, '最多只能上传1张图片', '题最多只能上传1张'],
  ['images', { min_count: '1' }, [], '最少上传1张图片', '题最少上传1张'],
  ['area', { require: 1 }, ['省', '市', ''], '请选择地址', '请选择题'],
  ['area', {}, ['省', '', '']],
  ['radio', { require: 1 }, ''],
  ['checkbox', { require: 1 }, []],
  ['numeric', { require: 1 }, ''],
])('%s with %j and the answer %j: %s', (type, rules, value, tip, toast = tip) => {
  expect(valid({ ...prepareField(field(type, '题', rules)), value }, fill)).toEqual(tip && { tip, toast })
})

test('of two rules with the same key the later one holds', () => {
  const twice = field('text', '题', { require: 1 })
  twice.type.valid!.push({ key: 'require', value: 0 })
  expect(valid(prepareField(twice), fill)).toBeUndefined()
})

test.each([
  [choice('radio', '', '*甲 *乙 丙'), '乙'],
  [choice('radio', '', '甲 乙'), ''],
  [choice('checkbox', '', '*甲 乙 *丙'), ['甲', '丙']],
  [choice('select', '', '甲 乙'), '甲'],
  [field('select', ''), ''],
  [field('constructor', ''), ''],
])('the first value of %j is %j', (definition, value) => {
  expect(prepareField(definition).value).toEqual(value)
})

test.each<[Record<string, Numeric>, onForm: number, inLog: number]>([
  [{ count: 2, max_count: 4 }, 4, 4],
  [{ min_count: 3 }, 3, 0],
  [{ require: 1 }, 1, 0],
  [{}, 0, 0],
])('with %j the add tile shows up to %i pictures, in the work log up to %i', (rules, onForm, inLog) => {
  const pictures = prepareField(field('images', '', rules))
  expect([pictureLimit(pictures, fill), pictureLimit(pictures, { ...fill, isLog: true })]).toEqual([onForm, inLog])
})
