/*
 * Supplies the local-shop tests with two places, the text form in which the host gets coordinates,
 * and the names of the nearby shops visible right now, in document order.
 */
import { landmarks } from '../../sandbox/services/map/places'
import { isShown } from '../support/app'

export const dali = { lan: landmarks.dali.longitude, lat: landmarks.dali.latitude, poiName: '大理古城' }
export const chengdu = { lan: 104.06358, lat: 30.576459, poiName: '成都市环球中心' }
/** A point as the host receives it. */
export const sentPoint = ({ lan, lat }: { lan: number; lat: number }) => ({ lan: String(lan), lat: String(lat) })

export const shownShops = () =>
  [...document.querySelectorAll('.nearby-shop')].filter(isShown).map(row => row.querySelector('b')!.textContent)
