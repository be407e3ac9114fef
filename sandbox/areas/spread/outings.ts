/*
 * Holds the regional activities and their sign-ups, with the questions other modules ask about
 * them. Both tables are seeded relative to the present, so there are upcoming, running and
 * finished activities to begin with. Status and presence are worked out from the clock at each
 * call: statusOf compares the activity's times, presenceOf turns an overdue state into a missed
 * one, and isValid judges the result. Sign-ups refer to activities by id and are looked up through
 * signUpsFor and signUpOf.
 */
import type { Evaluation } from '@/areas/spread/api'
import { people, type Person } from '../../core/people'
import { refuse } from '../../core/refuse'
import { area } from '../../core/regions'
import { table } from '../../core/tables'
import { day, hour, minute } from '../../core/time'
import { film } from '../../services/cdn/films'
import { landmarks } from '../../services/map/places'
import type { Gallery } from '../form/gallery'

/** A regional activity. */
export interface Outing extends Gallery {
  id: number
  owner: number
  name: string
  leaderName: string
  leaderPhone: string
  /**
   * In milliseconds, like endsAt and madeAt, so they compare directly with Date.now().
   */
  startsAt: number
  endsAt: number
  district: number
  address: string
  latitude: number
  longitude: number
  /** Stands in both of its codes, so that nobody can write them from its id. */
  secret: string
  madeAt: number
}

const districts = { dali: '大理市', xizhou: '大理市', kunming: '五华区', hangzhou: '西湖区', chengdu: '武侯区' }
/**
 * Negative hours lie in the past.
 */
type Seed = [name: string, owner: number, place: keyof typeof districts, startsInHours: number]
/**
 * The position gives the id, and the seeded sign-ups and page samples refer to it, so new entries
 * belong at the end.
 */
const seeds: Seed[] = [
  ['古城周末市集招募摊主', 4, 'dali', 50],
  ['带邻居赶喜洲早市', 1, 'xizhou', -2],
  ['古城茶叶试饮地推', 1, 'dali', 48],
  ['翠湖晨练点地推', 1, 'kunming', -72],
  ['蜂蜜试吃进社区地推', 3, 'dali', -50],
  ['西湖边的春茶地推', 5, 'hangzhou', 74],
  ['环球中心午间地推', 5, 'chengdu', 98],
  ['喜洲麦田市集地推', 3, 'xizhou', 122],
  ['翠湖夜市地推', 4, 'kunming', -1],
  ['龙井村采茶互助', 8, 'hangzhou', 170],
  ['人民路扎染体验地推', 4, 'dali', 194],
  ['高新区写字楼扫楼', 5, 'chengdu', -170],
  ['北门菜场便民服务日', 3, 'dali', 1],
]

/** Today's activities stand close to the present. The others begin at 09:00 in China, which is 01:00 UTC. */
function startIn(hours: number) {
  // At 10:07 UTC, 1 hour ahead is 11:07 and becomes 11:00. For 50 hours ahead, the day is that of
  // 12:07 two days later, and the start is 01:00 UTC on it. Rounding goes down, so the seed one
  // hour ahead starts within its check-in window.
  const at = Date.now() + hours * hour
  return Math.abs(hours) < 24 ? at - (at % (10 * minute)) : at - (at % day) + hour
}

export const outings = table<Outing>('regional activities', () =>
  seeds.map(([name, owner, place, hours], at) => {
    const startsAt = startIn(hours)
    // The pattern used on the address below is greedy and cuts up to the last 市 or 区: 杭州市西湖区龙井路
    // leaves 龙井路, as the district is kept apart.
    const { address, latitude, longitude } = landmarks[place]
    // Each owner in seeds has to exist among the people.
    const { nickname, mobile } = people.get(owner)!
    const hasBegun = hours < 0
    return {
      id: at + 1,
      owner,
      name,
      leaderName: nickname,
      leaderPhone: mobile,
      startsAt,
      endsAt: startsAt + 3 * hour,
      district: area(districts[place]),
      address: address.replace(/^.*[市区]/, ''),
      latitude,
      longitude,
      secret: `seed${at + 1}`,
      madeAt: Date.now() - (at + 1) * day,
      images: hasBegun ? ['basket', 'honey-pot', 'tangerine', 'people-hugging'].map(face => `pic/${face}.png`) : [],
      videos: hasBegun ? [film('basket').path] : [],
    }
  }),
)

/** 0 before the start, 1 under way, 2 over. */
export const statusOf = ({ startsAt, endsAt }: Outing) => (Date.now() < startsAt ? 0 : Date.now() < endsAt ? 1 : 2)

export const findOuting = (id: string | number) => outings.get(id) ?? refuse('活动不存在或已删除')

/**
 * Accepts an id of either type, so it serves request texts as well as a sign-up's activity number.
 * An unknown activity is refused before ownership is compared.
 */
export function ownOuting(id: string | number, user: Person) {
  const outing = findOuting(id)
  return outing.owner === user.id ? outing : refuse('只有组长可以操作')
}

/** 0 missed, 1 done, 2 late or too early, 3 still to come. */
export type Presence = 0 | 1 | 2 | 3

export interface OutingSignUp {
  id: number
  outing: number
  user: number
  name: string
  mobile: string
  checkIn: Presence
  checkOut: Presence
  /**
   * The two states are left out because checkIn and checkOut hold them; evaluationShow puts them
   * together again.
   */
  evaluation?: Omit<Evaluation, 'signin_status' | 'signout_status'>
}

/**
 * Shared by the seeded sign-ups. evaluationStore sets a new object on the row and doesn't write
 * into this one.
 */
const evaluation = {
  job_name: '宣讲',
  goal_count: 20,
  goal_unit: '盒',
  finish_count: 23,
  finish_unit: '盒',
  evaluation_before: '提前到场布置摊位',
  evaluation_in: '讲解清楚，对老人很有耐心',
  evaluation_after: '',
  evaluation_name: '周小满',
}

/**
 * Reads the activities to decide the states, so their table has to be defined above.
 */
export const outingSignUps = table<OutingSignUp>('regional sign-ups', () => {
  // Gives consecutive person ids from 2501: a count of 5 ends at 2505.
  const neighbours = (count: number) => Array.from({ length: count }, (_, at) => 2501 + at)
  const seeded: [outing: number, users: number[]][] = [
    [1, neighbours(5)],
    [2, [2, ...neighbours(12)]],
    [3, neighbours(3)],
    [4, neighbours(4)],
    [5, [1, 2, ...neighbours(6)]],
    [6, [1]],
    [9, [1, ...neighbours(2)]],
  ]
  return seeded
    .flatMap(([outing, users]) =>
      users.map((user, at): Omit<OutingSignUp, 'id'> => {
        const { nickname: name, mobile } = people.get(user)!
        const status = statusOf(outings.get(outing)!)
        // In a finished activity the states repeat as 1, 1, 2, 3. While one is under way, people
        // with ids up to 10 stay at 3, so they can still check in.
        const checkIn = status === 2 || (status === 1 && user > 10) ? ([1, 1, 2, 3] as const)[at % 4]! : 3
        // Those who came to a finished activity have also checked out, and they alone get an
        // evaluation. Of eight people in activity 5, the fourth and eighth stay at 3 and go
        // without.
        const checkOut = status === 2 && checkIn !== 3 ? 1 : 3
        return { outing, user, name, mobile, checkIn, checkOut, ...(checkOut === 1 && { evaluation }) }
      }),
    )
    .map((row, at) => ({ ...row, id: at + 1 }))
})

export const signUpsFor = ({ id }: Outing) => outingSignUps.filter(({ outing }) => outing === id)
/**
 * Gives undefined for a missing user as well as for one who hasn't signed up.
 */
export const signUpOf = (outing: Outing, user: Person | undefined) =>
  signUpsFor(outing).find(row => row.user === user?.id)

/** Who hasn't come by the end has missed it; the check-out stays open for two more hours. */
export function presenceOf(signUp: OutingSignUp) {
  const { endsAt } = findOuting(signUp.outing)
  // Changes the answer, not the stored row. With an end at 12:00, a check-in still at 3 reads as 0
  // from 12:00, a check-out from 14:00.
  const settled = (state: Presence, until: number) => (state === 3 && Date.now() >= until ? 0 : state)
  return { checkIn: settled(signUp.checkIn, endsAt), checkOut: settled(signUp.checkOut, endsAt + 2 * hour) }
}

/** Valid is who checked in and out. Undefined while one of the two is still to come. */
export function isValid(signUp: OutingSignUp) {
  const states = Object.values(presenceOf(signUp))
  // The test for 0 comes first: a missed check-in settles the matter although the check-out is
  // still at 3. Late and early count as valid.
  return states.includes(0) ? false : states.includes(3) ? undefined : true
}

/**
 * Indexed by Presence, so the order is fixed.
 */
export const presenceWords = {
  checkIn: ['未签到', '已签到', '迟到', '待签到'],
  checkOut: ['未签退', '已签退', '早退', '待签退'],
}
