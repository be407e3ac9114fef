/** One line of `<CombinationFields>`. */
export interface EntryField {
  /**
   * The names are keys of `Entries`; its `picture` and `pictureKey` get no line here.
   */
  name: 'price' | 'memberPrice' | 'stock'
  label: string
  placeholder: string
  unit?: string
  required?: boolean
}

/** The online editor's own fields, for goods without specs. */
export const singlePriceFields: EntryField[] = [
  { name: 'price', label: '价格', placeholder: '请输入商品价格', required: true },
  { name: 'memberPrice', label: '业务合伙人', placeholder: '请输入业务合伙人价', required: true },
  { name: 'stock', label: '库存', placeholder: '请输入商品库存', required: true },
]

/**
 * `onlinePriceChecks` refuses an empty or wrong value in each of these three.
 */
export const onlineFields: EntryField[] = [
  { name: 'price', label: '售卖价', placeholder: '请输入价格', required: true },
  { name: 'memberPrice', label: '业务合伙人', placeholder: '请输入业务合伙人价', required: true },
  { name: 'stock', label: '当前库存', placeholder: '请输入库存', required: true },
]

/**
 * The "0" is only a placeholder: a stock left blank stays an empty text, which `builderChecks`
 * refuses.
 */
export const builderFields: EntryField[] = [
  { name: 'price', label: '售价', placeholder: '请输入' },
  { name: 'memberPrice', label: '会员价', placeholder: '请输入' },
  { name: 'stock', label: '当前库存', placeholder: '0' },
]

/**
 * Stock stands before the member price, the same order in which `olderChecks` looks for empty
 * values.
 */
export const olderFields: EntryField[] = [
  { name: 'price', label: '价格', placeholder: '输入价格' },
  { name: 'stock', label: '库存', placeholder: '输入库存' },
  { name: 'memberPrice', label: '会员价格', placeholder: '会员价', unit: '元' },
]
