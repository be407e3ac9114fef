import { maxGiftCount } from '../../room/protocol'

/** What is wrong with a typed amount of coins or of a reward; undefined if nothing is. */
export function amountError(moneymsg: string) {
  if (!(Number(moneymsg) > 0) || !/^[-\d]\d*(.\d+)?$/.test(moneymsg)) return '请输入正确的数量'
  return /^\d+\.?\d{0,2}$/.test(moneymsg) ? undefined : '充值数额最多到小数点后两位'
}

/** The same for a typed number of gifts. */
export function giftCountError(text: string) {
  if (Number(text) > maxGiftCount) return '输入的数量过多'
  if (Number(text) < 1) return '输入数量必须大于0'
  return /^\d+$/.test(text) ? undefined : '请输入正确的数量'
}
