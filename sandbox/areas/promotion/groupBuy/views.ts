/*
 * Turns offers and groups into the fields the app reads, with cents written by `yuan` and ids
 * replaced by titles, pictures and people. A group's view extends its offer's, so both lists show
 * goods alike.
 */
import type { GroupOffer as OfferView } from '@/areas/promotion/groupBuy/api'
import { yuan } from '../../../core/money'
import { picture } from '../../../core/people'
import { goods } from '../../mall/goods'
import { participant } from '../crowd'
import { missingIn, offerOf, type BuyingGroup, type GroupOffer } from './groups'

export const titleOf = (group: BuyingGroup) => goods.get(offerOf(group).goods)!.title

/**
 * The offer's goods must be in the `goods` table and have a first picture, since neither lookup
 * has a fallback.
 */
export function offerView(offer: GroupOffer, origin: string): OfferView {
  const { id, title, pictures } = goods.get(offer.goods)!
  return {
    goods: { g_id: id, g_name: title, gd_main_figure: picture(pictures[0]!, origin) },
    need_person: offer.size,
    redbag_award: `${yuan(offer.award)}元红包或好物`,
    pin_price: yuan(offer.price),
  }
}

/**
 * Carries no group id, because the handlers send ids under different names, such as `id` and
 * `pin_init_id`.
 */
export const groupView = (group: BuyingGroup, origin: string) => ({
  ...offerView(offerOf(group), origin),
  user: participant(group.organiser, origin),
  diff_person: missingIn(group),
})
