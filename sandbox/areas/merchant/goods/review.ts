/*
 * Settles a listing in place: status 4 when approved, 3 when refused.
 */
import type { Listing } from '../../mall/listing'

export function approveGoods(one: Listing) {
  one.status = 4
  one.listedAt = Date.now()
}

export function refuseGoods(one: Listing, remark: string) {
  one.status = 3
  one.reviewRemark = remark
}
