/*
 * Splits a goods' parameters into fixed and custom rows for the sheet, checks them and joins them
 * into one list again. Rows are told apart by name alone, so a custom row must not bear a fixed
 * name.
 */
import type { Parameter } from '../api'
import { hasEmptyText, type TextField } from '../namedTexts'

const requiredName = '生产企业名称'
const optionalNames = ['品牌', '功能', '产地']
const isFixed = ({ name }: Parameter) => name === requiredName || optionalNames.includes(name)

export const customFields: TextField<keyof Parameter>[] = [
  { name: 'name', label: '参数名称', placeholder: '请输入' },
  { name: 'val', label: '参数内容', placeholder: '请输入' },
]

/** The sheet's required, optional and custom rows. */
export type ParameterRows = Record<'attribute1' | 'attribute2' | 'attribute3', Parameter[]>

export function splitParameters(saved: Parameter[]): ParameterRows {
  // If a name was saved twice, the last one wins; a name that wasn't saved gives a blank row.
  const rowOf = (name: string) => ({ name, val: saved.findLast(row => row.name === name)?.val ?? '' })
  return {
    attribute1: [rowOf(requiredName)],
    attribute2: optionalNames.map(rowOf),
    attribute3: saved.filter(row => !isFixed(row)).map(row => ({ ...row })),
  }
}

export function checkParameters({ attribute1, attribute3 }: ParameterRows) {
  const missing = attribute1.find(({ val }) => val === '')
  if (missing) return `请填写${missing.name}`
  for (const row of attribute3) {
    if (hasEmptyText(row, customFields)) return '请填写完整自定义参数'
    // A custom row named "品牌" would land in the optional rows at the next split.
    if (isFixed(row)) return `${row.name}参数重复`
  }
  return undefined
}

/**
 * Blank optional rows are dropped, and `splitParameters` brings them back. The copies keep later
 * typing out of the result.
 */
export const joinParameters = ({ attribute1, attribute2, attribute3 }: ParameterRows) =>
  [...attribute1, ...attribute2.filter(({ val }) => val !== ''), ...attribute3].map(row => ({ ...row }))
