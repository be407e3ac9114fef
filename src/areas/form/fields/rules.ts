/*
 * Tests a field's answer against its format. A rule gives false when it is kept and a failure when
 * it is broken, so the first failure in a list is the one to show. The order within the lists for
 * texts, pictures and areas therefore decides which message wins.
 */
import type { Answer } from '../api'
import type { Format } from './format'

/** A broken rule's two wordings: the line under the field, and the toast that stops the form. */
export interface Failure {
  tip: string
  toast: string
}
export type Rule = (field: { title: string; value: Answer; format: Format }) => Failure | false

const titled = (title: string, tip: string): Failure => ({ tip, toast: title + tip })

/**
 * `wholeNumber` refuses 0 and leading zeros. `twoDecimals` takes 0.50 and 12.00, but neither 1.5
 * nor 01.50.
 */
const patterns = {
  mobile: /^1(3\d|4[5-9]|5[0-35-9]|6[5-7]|7[0-8]|8\d|9[0-35-9])\d{8}$/,
  email: /^\w+([-+.]\w+)*@\w+(-\w+)*\.\w+([-.]\w+)*$/,
  idcard: /^(\d{15}|\d{17}[\dXx])$/,
  wholeNumber: /^[1-9]\d*$/,
  twoDecimals: /^(0|[1-9]\d*)\.\d\d$/,
}

export const notEmpty: Rule = ({ title, value }) => !value.length && titled(title, '不能为空')
export const required: Rule = field => field.format.require && notEmpty(field)

const hasFormat =
  (name: 'mobile' | 'email' | 'idcard', tip: string): Rule =>
  ({ value, format }) =>
    format.value === name && !patterns[name].test(String(value)) && { tip, toast: tip }

const isNumber =
  (flag: 'unsigned_int' | 'keep_two', pattern: RegExp, tip: string): Rule =>
  ({ title, value, format }) =>
    format.value === 'numeric' && format[flag] && !pattern.test(String(value)) && titled(title, tip)

/**
 * Lengths are tested only under `scope`. A missing `min` counts as 0 and a missing `max` as
 * Infinity, bounds that no text can break.
 */
const filledTextRules: Rule[] = [
  ({ title, value, format: { scope, min = 0 } }) => scope && value.length < min && titled(title, `最少输入${min}个字`),
  ({ title, value, format: { scope, max = Infinity } }) =>
    scope && value.length > max && titled(title, `最多输入${max}个字`),
  hasFormat('mobile', '您输入的电话号码格式错误'),
  hasFormat('email', '您输入的邮箱格式错误'),
  hasFormat('idcard', '您输入的身份证格式错误'),
  isNumber('unsigned_int', patterns.wholeNumber, '必须输入正整数'),
  isNumber('keep_two', patterns.twoDecimals, '必须输入小数点后两位'),
]
/**
 * Lets an empty text pass, so an optional field with a minimum of 5 may stay empty but can't hold
 * 3 characters.
 */
const ifFilled =
  (rule: Rule): Rule =>
  field =>
    field.value.length > 0 && rule(field)

/**
 * `required` stays unwrapped, since `ifFilled` would skip it for just the empty text it has to
 * catch.
 */
export const textRules = [required, ...filledTextRules.map(ifFilled)]

const aboutPictures = (title: string, demand: string): Failure => ({ tip: `${demand}图片`, toast: title + demand })

/**
 * A missing `count` defaults to the answer's own length and so always matches. The number rules
 * run on an empty list too: with a `min_count` of 2, no pictures is a failure even where `require`
 * is off.
 */
export const pictureRules: Rule[] = [
  ({ title, value, format }) => format.require && !value.length && { tip: '请上传图片', toast: `请上传${title}` },
  ({ title, value, format: { count = value.length } }) =>
    value.length !== count && aboutPictures(title, `请上传${count}张`),
  ({ title, value, format: { max_count = Infinity } }) =>
    value.length > max_count && aboutPictures(title, `最多只能上传${max_count}张`),
  ({ title, value, format: { min_count = 0 } }) =>
    value.length < min_count && aboutPictures(title, `最少上传${min_count}张`),
]

/**
 * One empty part is enough to fail. An area starts as three empty texts, so a test of its length
 * would not notice that nothing was chosen.
 */
export const areaRules: Rule[] = [
  ({ title, value, format }) =>
    format.require && [...value].includes('') && { tip: '请选择地址', toast: `请选择${title}` },
]
