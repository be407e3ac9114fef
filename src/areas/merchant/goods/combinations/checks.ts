import { isWrongNumber, toCents } from '@/common/money'
import type { Entries } from './rows'

export interface Check {
  /** The entry that is at fault. */
  field: keyof Entries
  fails: (entries: Entries) => boolean
  message: string
}

const filled = (field: keyof Entries, message: string): Check => ({ field, message, fails: row => row[field] === '' })
const numeric = (field: keyof Entries, message: string): Check => ({
  field,
  message,
  fails: row => row[field] === '' || isWrongNumber(row[field]),
})

/** The first check that a row fails, row by row. */
export function firstFault<Row extends Entries>(rows: Row[], checks: Check[]) {
  for (const row of rows) {
    const check = checks.find(({ fails }) => fails(row))
    if (check) return { row, ...check }
  }
  return undefined
}

/** The online editor's page: for one combination or a batch, and with the picture when it finishes. */
export const onlinePriceChecks = [
  numeric('price', '请填写正确的售卖价'),
  numeric('memberPrice', '请填写正确的业务合伙人价'),
  numeric('stock', '请填写正确的库存'),
]
export const onlineChecks = [...onlinePriceChecks, filled('picture', '请上传规格图片')]

/** The store editor's SKU builder. */
export const builderChecks = [
  filled('price', '请填写售价'),
  filled('memberPrice', '请填写会员价'),
  filled('stock', '请填写库存'),
  numeric('price', '请填写正确的售价'),
  numeric('memberPrice', '请填写正确的会员价'),
  numeric('stock', '请填写正确的库存'),
  filled('picture', '请上传预览图'),
]

/** The last page of the store editor's older flow. */
export const olderChecks: Check[] = [
  filled('price', '价格或库存不能为空'),
  filled('stock', '价格或库存不能为空'),
  filled('memberPrice', '请输入会员价'),
  numeric('price', '请输入正确的价格'),
  numeric('stock', '请输入正确的库存'),
  numeric('memberPrice', '请输入正确的会员价'),
  filled('picture', '请上传缩略图'),
  { field: 'memberPrice', message: '会员价不能大于原价', fails: row => toCents(row.memberPrice) > toCents(row.price) },
]
