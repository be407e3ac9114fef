import type { CampAnswers } from '@/areas/activity/signUp/api'
import type { Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { isPartner } from '../../earnings/sales'
import { findActivity } from '../activities'
import { findCamp } from '../camps'
import type { Offer } from '../offers'
import {
  campSignUps,
  isInCamp,
  signUps,
  signUpsOf,
  takenCampPlaces,
  takenPlaces,
  whenSignedUp,
  type Answers,
} from '../signUps'

/** What a payment buys. `id` is that of the activity or camp. */
export type Order =
  | { kind: 'signUp'; id: number; answers: Answers }
  | { kind: 'seats'; id: number; count: number }
  | { kind: 'camp'; id: number; answers: CampAnswers }

export const offerOf = ({ kind, id }: Order): Offer => (kind === 'camp' ? findCamp(id) : findActivity(id))
export const placesOf = (order: Order) => (order.kind === 'seats' ? order.count : 1)

export const isRepeat = (user: Person, order: Order) =>
  order.kind === 'signUp' &&
  signUpsOf(user, findActivity(order.id)).some(({ answers }) => answers?.name === order.answers.name)

/** Runs at the pricing and again at the payment, since others may have been quicker. */
export function checkOrder(user: Person, order: Order) {
  const offer = offerOf(order)
  if (offer.status !== 1) refuse(offer.status === 2 ? '报名尚未开始' : '报名已结束')
  if (offer.isMiniProgramOnly) refuse('请前往小程序报名')
  const checkRoom = (taken: number) => taken + placesOf(order) > offer.capacity && refuse('名额不足')

  if (order.kind === 'camp') {
    const camp = findCamp(order.id)
    if (camp.isForPartners && !isPartner(user)) refuse('本期训练营仅限业务合伙人')
    if (isInCamp(user, camp)) refuse('您已报名本期训练营')
    checkRoom(takenCampPlaces(camp))
  } else {
    const activity = findActivity(order.id)
    if (activity.isForPartners && !isPartner(user)) refuse('本次活动仅限业务合伙人报名', 1001)
    if (!activity.allowsRepeat && isRepeat(user, order)) refuse('您已报名本次活动，请勿重复报名', 1000)
    checkRoom(takenPlaces(activity))
  }
}

export function fulfilOrder({ id: user }: Person, order: Order, payment: { type: string; amount: number }) {
  const at = Date.now()
  if (order.kind === 'camp') {
    campSignUps.add({ user, camp: order.id, at, answers: order.answers, tutor: '', statusText: '待考核', payment })
    return
  }
  const place = order.kind === 'seats' ? { isSeat: true } : { answers: order.answers }
  for (let count = 0; count < placesOf(order); count++) {
    const signUp = signUps.add({ user, activity: order.id, at, ...place })
    for (const listener of whenSignedUp) listener(signUp, findActivity(order.id))
  }
}
