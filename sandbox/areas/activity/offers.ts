import type { BaseRecord } from '@/areas/activity/api'
import { yuan } from '../../core/money'
import { picture } from '../../core/people'
import { area, regionPath } from '../../core/regions'
import { dateOf, dateTime, day, hour, parseTime } from '../../core/time'
import { addBanner } from './art'

const venues = {
  dali: { district: '大理市', address: '大理古城人民路 128 号澄岫会客厅', latitude: 25.6939, longitude: 100.1646 },
  kunming: { district: '五华区', address: '翠湖南路 6 号会议中心三层', latitude: 25.0461, longitude: 102.7058 },
  chengdu: { district: '锦江区', address: '东大街 99 号天府书院', latitude: 30.6523, longitude: 104.0831 },
}

/** What activities and camps share. */
export interface Offer {
  id: number
  name: string
  tagline: string
  /** The cover's emoji. */
  face: string
  banner: string
  venue: keyof typeof venues
  /** In cents. */
  fee: number
  payTypes: string[]
  capacity: number
  /** Places taken by people who have no account in the sandbox. */
  takenByOthers: number
  /** 1: the sign-up is open, 2: not yet open, 3: ended. */
  status: 1 | 2 | 3
  startsAt: number
  days: number
  isMiniProgramOnly?: boolean
}

/** `inDays`: when it starts, counted from today. */
export type OfferSeed<Row extends Offer> = Pick<Row, 'id' | 'name' | 'tagline' | 'face'> &
  Partial<Row> & { inDays?: number }

const atNineToday = () => parseTime(`${dateOf(Date.now())} 09:00`)

export function seedOffer(kind: string, { inDays, ...seed }: OfferSeed<Offer>): Offer {
  const { id, face, name, tagline, status = 1 } = seed
  return {
    banner: addBanner(`activity/${kind}-${id}.png`, 400, (id * 47 + 280) % 360, face, name.slice(0, 9), tagline),
    venue: 'dali',
    fee: 0,
    payTypes: ['balance', 'promotion', 'wechat', 'alipay'],
    capacity: 60,
    takenByOthers: 12 + ((id * 7) % 30),
    status,
    startsAt: atNineToday() + (inDays ?? { 1: 5 + id, 2: 45, 3: -20 - id }[status]) * day,
    days: 1,
    ...seed,
  }
}

export const endOf = ({ startsAt, days }: Offer) => startsAt + (days - 1) * day + 9 * hour
export const datesOf = (offer: Offer) => ({ start_at: dateTime(offer.startsAt), end_at: dateTime(endOf(offer)) })
export const periodText = (from: number, to: number) => [...new Set([from, to].map(at => dateOf(at)))].join(' 至 ')
export const signUpPeriod = ({ startsAt }: Offer) => periodText(startsAt - 30 * day, startsAt)

const districtOf = (offer: Offer) => area(venues[offer.venue].district)
export const addressOf = (offer: Offer) => regionPath(districtOf(offer)).join('') + venues[offer.venue].address
export const regionIdsOf = (district: number) => ({
  province_id: district - (district % 10_000),
  city_id: district - (district % 100),
  district_id: district,
})

type Filter = Partial<Record<'keyword' | 'province_id' | 'city_id' | 'district_id', string>>
export const fitsFilter = (offer: Offer, filter: Filter) =>
  offer.name.includes(filter.keyword ?? '') &&
  Object.entries(regionIdsOf(districtOf(offer))).every(([level, id]) =>
    [undefined, '', String(id)].includes(filter[level as keyof Filter]),
  )
/** Open ones first, then those to come, then the ended; each by its start. */
export const inListOrder = <Row extends Offer>(offers: Row[]) =>
  offers.toSorted((a, b) => a.status - b.status || a.startsAt - b.startsAt)

export const nameAndCover = ({ id, name, face }: Offer, origin: string) => ({
  id,
  name,
  thumb: picture(`pic/${face}.png`, origin),
})
export const listedFields = (offer: Offer, isSignedUp: boolean, origin: string) => ({
  ...nameAndCover(offer, origin),
  area_name: regionPath(districtOf(offer)).slice(1).join(' '),
  is_sign: isSignedUp ? 1 : 0,
  sign_status: offer.status,
  max_sign_count: offer.capacity,
})

export const contact = { name: '周小满', tel: '13800000003' }

/** `source`: what the scanner calls this kind in a QR code. */
export const recordFields = (offer: Offer, source: 'act' | 'act_tc', origin: string) =>
  ({
    banner: picture(offer.banner, origin),
    payee_type: offer.isMiniProgramOnly ? 1 : 0,
    sign_fee: yuan(offer.fee),
    latitude: String(venues[offer.venue].latitude),
    longitude: String(venues[offer.venue].longitude),
    contacts_name: contact.name,
    contacts_tel: contact.tel,
    qrcode_url: `${origin}/web/outside?qrcode=${encodeURIComponent(`${source}?id=${offer.id}`)}`,
  }) satisfies Partial<BaseRecord>
