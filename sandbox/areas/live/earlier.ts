/*
 * Builds the history that the sandbox starts with: ended lives, their visitors, donations, red
 * packets and sales. A live's id follows from its position in evenings, and its date follows from
 * its id through timeIn, so the other rows need only name an id to fall within the right evening.
 * Times are reckoned from the current day, which keeps the history recent.
 */
import type { Scope } from '@/common/live/api'
import { day, hour, minute } from '../../core/time'
import { film } from '../../services/cdn/films'
import { goodsNamed } from '../mall/goods'
import type { Visit } from './audience'
import type { Donation } from './money/gifts'
import type { LivePacket } from './money/packets'
import type { Live, Replay } from './rooms'

/*
 * The lives that have ended, one for each evening, with ids from 101 on. User 1 held 101 and watched 102, and has rows
 * in every list of their statistics. All money was paid before the opening balances.
 */

interface Peculiarities {
  /**
   * Who may watch, as live_new/checkScope reads it: 1 for fans, 2 for mutual followers, 3 for
   * those with the password. Left out, it becomes 0, which none of those checks stops.
   */
  scope?: Scope
  isHidden?: boolean
  /** One MP4 if left out. */
  films?: 'three' | 'hls' | 'none'
  /** Words that find goods other than those of the room's shelf. */
  goods?: string[]
}

/** anchor, emoji of the cover and of the film, intro */
const evenings: [number, string, string, Peculiarities?][] = [
  [1, 'sunflower', '一小时画完一束向日葵', { films: 'three' }],
  [1701, 'leaf-fluttering-in-wind', '跟我上山采明前茶'],
  [1702, 'red-apple', '红富士开园，边摘边尝', { goods: ['沃柑', '红富士', '黄油曲奇'] }],
  [4, 'teacup-without-handle', '会员专场：盖碗入门', { scope: 3 }],
  [1705, 'guitar', '深夜弹唱会', { films: 'hls', goods: [] }],
  [1703, 'yarn', '板蓝根染缸开缸记', { scope: 2 }],
  [1704, 'camping', '苍山露营装备清单', { scope: 1 }],
  [1, 'crayon', '试播：调一调灯光', { isHidden: true }],
  [2, 'cactus', '多肉换盆那些事', { films: 'none' }],
  [1706, 'musical-notes', '月光下的小夜曲'],
  [3, 'ear-of-corn', '今天掰玉米'],
  [1, 'fountain-pen', '粉丝课：钢笔淡彩', { scope: 1 }],
  [1701, 'honey-pot', '土蜂蜜配什么茶'],
  [1702, 'blueberries', '粉丝福利：蓝莓头茬', { scope: 1 }],
  [2, 'tulip', '郁金香种球怎么挑', { isHidden: true }],
  [1704, 'hiking-boot', '雨季徒步怎么穿'],
  [4, 'mooncake', '茶点试吃大会'],
  [1705, 'microphone', '点歌之夜'],
  [1, 'framed-picture', '朋友画展线上导览', { scope: 3 }],
  [3, 'egg', '鸡舍里捡鸡蛋'],
  [1703, 'dress', '夏天的棉麻新款'],
  [1706, 'violin', '练琴房的一下午'],
  [2, 'herb', '阳台香草角'],
  [1701, 'teapot', '十年普洱开仓'],
  [1, 'artist-palette', '水彩调色基础'],
]
/**
 * The first row of evenings is 101, the next 102, and so on. A row put in anywhere but at the end
 * shifts the ids after it, and visits, donations, packets, sales and bookings that name those ids
 * would then belong to other lives.
 */
const firstId = 101

/** A moment in an earlier live. Each began at 20:00 China time. */
export function timeIn(historyId: number, minutes: number) {
  // Shifts to China's clock, rounds down to a whole day and shifts back. This gives the latest
  // midnight in China, whatever zone the machine is in.
  const midnight = Math.floor((Date.now() + 8 * hour) / day) * day - 8 * hour
  // Higher ids lie further back: timeIn(101, 0) is yesterday at 20:00 and timeIn(102, 0) is the
  // evening before that.
  return midnight - (historyId - firstId + 1) * day + 20 * hour + minutes * minute
}

/**
 * A film shares its name with the cover's emoji. For 'three' the live's own film comes first and
 * two fixed ones follow.
 */
function filmsOf(emoji: string, kind: Peculiarities['films']) {
  if (kind === 'none') return []
  if (kind === 'hls') return [film(emoji).playlist]
  return [emoji, ...(kind === 'three' ? ['artist-palette', 'framed-picture'] : [])].map(name => film(name).path)
}

/** viewer, who invited them */
const audienceOf = (historyId: number): [number, number?][] =>
  historyId === 102
    ? [[1], [1711, 1], [1713, 1], [1714, 1711], [1715]]
    : ([[1711], [1712, 1711], [1713], [1714, 1711], [1715]].slice(0, 5 - ((historyId - firstId) % 3)) as [
        number,
        number?,
      ][])

/**
 * The caller still has to supply roomId and whatever the partial replay lacks. The sums on `at`
 * vary the figures but give the same ones on each run. For 102, `at` is 1: it ends 75 minutes and
 * 13 seconds after 20:00, at 21:15:13, with 5 views and 12 + 29 = 41 likes.
 */
export const earlierLives = (): (Omit<Live, 'roomId' | 'replay'> & { anchorId: number; replay: Partial<Replay> })[] =>
  evenings.map(([anchorId, emoji, intro, peculiarities], at) => {
    // films and goods get no default because their absence means something: without goods no
    // goodsIds are set, while an empty list sets an empty goodsIds.
    const { scope = 0, isHidden = false, films, goods }: Peculiarities = peculiarities ?? {}
    const id = firstId + at
    return {
      id,
      anchorId,
      stream: `live_${id}`,
      startedAt: timeIn(id, 0),
      endedAt: timeIn(id, 58 + ((at * 17) % 70)) + ((at * 13) % 60) * 1000,
      scope,
      password: scope === 3 ? '123456' : '',
      views: audienceOf(id).length,
      likes: 12 + ((at * 379) % 50),
      shares: 0,
      replay: {
        intro,
        cover: `pic/${emoji}.png`,
        films: filmsOf(emoji, films),
        isHidden,
        views: 86 + ((at * 1237) % 4200),
        likes: at === 1 ? 12_400 : (at * 211) % 700,
        ...(goods && { goodsIds: goods.map(word => goodsNamed(word).id) }),
      },
    }
  })

/**
 * Ids are given after flattening, so they run on from live to live. Live 101 has five visitors, 1
 * to 5, which makes user 1's visit to 102 number 6. The sample pages of the hall use that id.
 */
export const earlierVisits = (): Visit[] =>
  evenings
    .flatMap((_, at) =>
      audienceOf(firstId + at).map(([userId, sharerId], i) => {
        // Viewers arrive two minutes apart, the first at 20:01 and the third at 20:05.
        return { historyId: firstId + at, userId, sharerId, at: timeIn(firstId + at, 1 + i * 2) }
      }),
    )
    .map((visit, at) => ({ ...visit, id: at + 1 }))

/**
 * cents is the amount of the whole row, not of one gift: 20 of gift 1 come to 2000. The position
 * sets the time as well, so the fourth row falls at 20:21.
 */
export const earlierDonations = (): Donation[] =>
  [
    { historyId: 101, userId: 1711, giftId: 1, count: 20, cents: 2000 },
    { historyId: 101, userId: 1712, giftId: 5, count: 1, cents: 2800 },
    { historyId: 101, userId: 1714, count: 1, cents: 666 },
    { historyId: 102, userId: 1, giftId: 3, count: 3, cents: 1500 },
    { historyId: 102, userId: 1, count: 1, cents: 520 },
  ].map((donation, at) => ({ ...donation, id: 1001 + at, at: timeIn(donation.historyId, 12 + at * 3) }))

/**
 * Red packets that anchors sent in 101 and 102. The packet's id also sets its minute: 11 is sent
 * at 20:31 and claimed at 20:32. One with fewer claims than shares counts as expired.
 */
export function earlierPackets(): LivePacket[] {
  const packet = (
    id: number,
    historyId: number,
    senderId: number,
    total: number,
    count: number,
    shares: number[][],
  ) => ({
    id,
    historyId,
    isPk: false,
    senderId,
    total,
    count,
    currency: 'balance' as const,
    sentAt: timeIn(historyId, 20 + id),
    claims: shares.map(([userId, amount]) => ({ userId: userId!, amount: amount!, at: timeIn(historyId, 21 + id) })),
    isExpired: shares.length < count,
  })
  // The claims of a packet that was fully taken must add up to its total: 362 + 638 = 1000, and
  // 455 + 888 + 457 = 1800. Nobody claimed 12, so it is expired.
  return [
    packet(11, 101, 1, 1000, 2, [
      [1711, 362],
      [1713, 638],
    ]),
    packet(12, 101, 1, 500, 5, []),
    packet(13, 102, 1701, 1800, 3, [
      [1713, 455],
      [1, 888],
      [1715, 457],
    ]),
  ]
}

/** buyer, live, a word that finds the goods, the order's status */
export const earlierSales = [
  [1712, 101, '固体水彩', 2],
  [1713, 101, '复古钢笔', 4],
] as const
