import type { PictureMap, SaveStatus } from '@/areas/merchant/goods/storeEditor/api'
import { refuse } from '../../../../core/refuse'
import { cdnPath } from '../../../../services/cdn'
import { centsFrom, stockFrom } from '../own'

export const statusFrom = (sent: string): SaveStatus => (sent === '5' ? 5 : sent === '1' ? 1 : refuse('商品状态有误'))

/** The paths of two maps that arrived as JSON text, the main picture's first. */
export function picturesFrom(main: string, carousel: string) {
  const pathsOf = (map: string) => Object.values(JSON.parse(map) as PictureMap).map(cdnPath)
  return [pathsOf(main)[0] ?? refuse('请上传商品主图'), ...pathsOf(carousel)]
}

type Typed = string | number | null

/** Without a member price, members pay the full one. */
export function offerFrom(price: Typed, memberPrice: Typed, stock: Typed) {
  const fullPrice = centsFrom(price)
  const offer = { fullPrice, price: Number(memberPrice) === 0 ? fullPrice : centsFrom(memberPrice) }
  if (offer.price > fullPrice) refuse('会员价不能高于售价')
  return { ...offer, stock: stockFrom(stock) }
}
