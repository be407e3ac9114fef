import type { Scope } from '@/common/live/api'
import { people, type Person } from '../../core/people'
import { refuse } from '../../core/refuse'
import { table } from '../../core/tables'
import { minute } from '../../core/time'
import { accountOf, makeGroup } from '../../services/chat'
import { groups } from '../../services/chat/store'
import { loopName } from '../../services/streams'
import { goodsNamed } from '../mall/goods'
import { earlierLives } from './earlier'

/** An anchor's room, which outlives its broadcasts. Its id is the `live_id`. */
export interface Room {
  id: number
  anchorId: number
  /** Has passed the real-name verification, and has the permission to go live. */
  isVerified: boolean
  mayStart: boolean
  intro: string
  /** A CDN path or a full URL, like the notice's picture. */
  cover: string
  notice: { isOn: boolean; picture: string }
  shelf: { goodsId: number; isTop: boolean; isExplained: boolean }[]
  /** A scope saved before going live. */
  nextScope: Pick<Live, 'scope' | 'password'>
  /** The host has accepted a name and an ID number; the face check completes the verification. */
  hasIdentity?: boolean
  /** The text of an appeal against the ban, while it waits. */
  appeal?: string
}

/** One broadcast. Its id is the `history_id`. */
export interface Live {
  id: number
  roomId: number
  /** Its name at the stream server. */
  stream: string
  startedAt: number
  endedAt?: number
  scope: Scope
  password: string
  views: number
  likes: number
  shares: number
  /** The partner and the partner's stream, while a link-mic runs. */
  link?: { partnerId: number; stream: string }
  /** The sandbox plays the anchor, before this many more viewers. */
  simulatedViewers?: number
  /** From the end of the live until its anchor deletes it. */
  replay?: Replay
}

/** What an ended live leaves behind, with the intro, cover and goods that its room had then. */
export interface Replay extends Pick<Room, 'intro' | 'cover'> {
  goodsIds: number[]
  /** CDN paths. Left out: what the stream server has recorded. */
  films?: string[]
  isHidden: boolean
  views: number
  likes: number
}

/** A user's `live_id`. */
export const roomIdOf = (userId: number) => 1000 + userId

const newRoom = (anchorId: number): Room => ({
  id: roomIdOf(anchorId),
  anchorId,
  isVerified: false,
  mayStart: true,
  intro: '',
  cover: '',
  notice: { isOn: false, picture: '' },
  shelf: [],
  nextScope: { scope: 0, password: '' },
})

/** anchor, emoji of the cover and of the film, intro, words that find the shelf's goods */
const verifiedAnchors: [number, string, string, string][] = [
  [1, 'artist-palette', '边画边聊，慢慢过日子', '固体水彩 复古钢笔'],
  [2, 'potted-plant', '阳台花园养成记', '多肉盆栽 郁金香'],
  [3, 'sheaf-of-rice', '地里刚摘的，带你看看', '沙溪软米 土鸡蛋'],
  [4, 'teacup-without-handle', '阿岚请你喝杯茶', '云雾绿茶 普洱熟茶 盖碗茶具'],
  [8, 'books', '每晚共读半小时', ''],
  [1701, 'teapot', '春茶头采，现泡现讲', '云雾绿茶 普洱熟茶 盖碗茶具 鲜花饼 土蜂蜜 青梅酒'],
  [1702, 'tangerine', '粉丝专场：沃柑下树', '沃柑 红富士 蓝莓'],
  [1703, 'scarf', '朋友们来看新染的布', '扎染围巾 棉麻连衣裙'],
  [1704, 'mountain', '队员行前说明会', '徒步靴 双人帐篷'],
  [1705, 'guitar', '今晚连麦，合奏一曲', '民谣吉他'],
  [1706, 'violin', '洱海边的晚风与琴', '降噪耳机'],
]

/** Users 1 to 4 can go live. 5 isn't verified, 8 has no permission, 6 has neither. */
export const rooms = table<Room>('live rooms', () => [
  ...verifiedAnchors.map(([anchorId, emoji, intro, words]) => ({
    ...newRoom(anchorId),
    isVerified: true,
    mayStart: anchorId !== 8,
    intro,
    cover: `pic/${emoji}.png`,
    notice: anchorId === 1701 ? { isOn: true, picture: 'live/notice.png' } : { isOn: false, picture: '' },
    shelf: (words.match(/\S+/g) ?? []).map((word, at) => ({
      goodsId: goodsNamed(word).id,
      isTop: false,
      isExplained: anchorId === 1701 && at === 0,
    })),
  })),
  { ...newRoom(6), mayStart: false },
])

const filmOf = (anchorId: number) => loopName(verifiedAnchors.find(([id]) => id === anchorId)![1])

/** The lives that always run: one for each scope, and two in a PK with each other. */
function runningLives(): Live[] {
  const running: [anchorId: number, scope: Scope, partnerId?: number][] = [
    [1701, 0],
    [1702, 1],
    [1703, 2],
    [1704, 3],
    [1705, 0, 1706],
    [1706, 0, 1705],
  ]
  return running.map(([anchorId, scope, partnerId], at) => ({
    id: at + 1,
    roomId: roomIdOf(anchorId),
    stream: filmOf(anchorId),
    startedAt: Date.now() - (95 - at * 12) * minute,
    scope,
    password: scope === 3 ? '123456' : '',
    views: Math.round(13_260 / (1 + at * at)),
    likes: Math.round(48_700 / (1 + at * at)),
    shares: 0,
    link: partnerId ? { partnerId, stream: filmOf(partnerId) } : undefined,
    simulatedViewers: Math.round(326 / (1 + at * at)),
  }))
}

export const replayOf = ({ intro, cover, shelf }: Room): Replay => ({
  intro,
  cover,
  goodsIds: shelf.map(({ goodsId }) => goodsId),
  isHidden: false,
  views: 0,
  likes: 0,
})

const endedLives = (): Live[] =>
  earlierLives().map(({ anchorId, replay, ...live }) => ({
    ...live,
    roomId: roomIdOf(anchorId),
    replay: { ...replayOf(rooms.get(roomIdOf(anchorId))!), ...replay },
  }))

export const lives = table<Live>('lives', () => [...endedLives(), ...runningLives()])

/** Every user has a room from the first time that it is needed. */
export const roomOf = ({ id }: Pick<Person, 'id'>) => rooms.get(roomIdOf(id)) ?? rooms.add(newRoom(id))
export const anchorOf = ({ roomId }: Live) => people.get(rooms.get(roomId)!.anchorId)!
export const runningLive = (liveId: string | number) =>
  lives.find(({ roomId, endedAt }) => String(roomId) === String(liveId) && !endedAt)
export const requireLive = (liveId: string | number) => runningLive(liveId) ?? refuse('直播间还未开播')

export function ownLive(historyId: string, user: Person) {
  const live = lives.get(historyId)
  return live && anchorOf(live) === user ? live : refuse('直播不存在')
}

/** The id of a live's chat group, which is made on first use. The anchor owns it, and it outlives the live. */
export function groupOf(live: Live, test = false) {
  const groupID = String((test ? 800_000 : 700_000) + live.id)
  if (!groups().has(groupID)) {
    const anchor = anchorOf(live)
    makeGroup(accountOf(anchor, test), { groupID, type: 'LiveRoom', name: `${anchor.nickname}的直播间` })
    const media = JSON.stringify({ myVideo: 'inviteVideo', youVideo: 'inviteVideo' })
    if (live.link) groups().get(groupID)!.group!.fields.set('lianmai', media)
  }
  return groupID
}
