import type { Amounts, PriceBand } from './api'

const defaultBeanRatio = 0.3939

/** The price as typed, with any number of decimals. Without a band none is valid. */
export function isInBand(price: string, band: PriceBand | undefined) {
  if (!band || !/^(\d+\.?\d*|\.\d+)$/.test(price)) return false
  return Number(price) >= Number(band.min_price) && Number(price) <= Number(band.max_price)
}

interface Offer {
  price: string
  count: string
  band: PriceBand | undefined
  /** No form offers this yet. */
  inBeans?: boolean
}

/** In yuan the product is rounded, not the price, so this doesn't calculate in cents. Beans are rounded per piece. */
export function amountsOf({ price, count, band, inBeans = false }: Offer): Amounts {
  const [unit, pieces] = [Number(price) || 0, Number(count) || 0]
  const surplus = band ? unit - Number(band.min_price) : 0
  const ratio = Number(band?.cheng_dou_ratio) || defaultBeanRatio
  return {
    total_amount: (unit * pieces).toFixed(2),
    refund_amount: (surplus * pieces).toFixed(2),
    cheng_dou_pay: inBeans ? 1 : 0,
    cheng_dou_total_amount: inBeans ? String(Math.ceil(unit / ratio) * pieces) : '',
    cheng_dou_refund_amount: inBeans ? String(Math.floor(surplus / ratio) * pieces) : '',
  }
}

/** What is wrong with a typed number of pieces, if anything. */
export function countError(count: string) {
  if (!count) return '请输入商品数量'
  if (Number(count) < 1) return '商品数量不能小于1'
  return /^\d+$/.test(count) ? undefined : '商品数量需为正整数'
}
