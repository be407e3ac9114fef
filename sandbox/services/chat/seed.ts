/*
 * Fills the chat store with sample history: direct chats, friendships, groups and welcome notices.
 * seedChats does this once for each environment and then runs the seeds registered in areaSeeds,
 * while seedUser adds a single account's own history once. Messages go through the same `post` as
 * live ones, so each chat has to be written oldest first: `post` raises a time that is earlier
 * than the message before it.
 */
import type { Element } from '@/common/im/types'
import { memory } from '../../core/tables'
import { isCommonPerson, people, picture } from '../../core/people'
import { accountOf, administrator, cdn } from './accounts'
import { file, photo, place, text, voice } from './elements'
import { askToBeFriends, befriend } from './friends'
import { makeGroup } from './groups'
import { chatOf, post } from './post'
import { groups } from './store'

/* Seeds the chat history. */

type Line = string | (() => Element)

/** Dialogues in which two speakers take turns. */
export const dialogues: Line[][] = [
  ['在吗？上次说的那家菌子火锅还开着没', '开着呢，就在人民路下段', '那周五晚上约一下？', '好呀，我来订位[愉快]'],
  ['今天洱海边风好大', () => photo('water-wave'), '哇，太会拍了', '手机随手拍的，没修'],
  ['你那本《瓦尔登湖》还在我这儿', '不急，慢慢看', '看完一半了，第三章真好', '我也最喜欢那一章'],
  ['帮我收个快递行吗，我晚点回来', '行，几号柜？', '6号柜，取件码 381-204', '取到了，放你门口啦', '太感谢了！'],
  [
    '周末去爬苍山吗',
    '去！走哪条线',
    () =>
      file('苍山徒步路线.txt', '中和寺 → 龙眼洞 → 凤眼洞 → 清碧溪，全程约 11 公里，5 小时。\n带够水，下午三点前下撤。'),
    '收到，我带零食',
  ],
  ['茶收到了没有', '收到了，包得真仔细', '今年的春茶，先放两天再喝', '闻着就很香'],
  [() => voice(4), '哈哈哈你这是在哪儿唱的', '在院子里浇花呢', '邻居没投诉你吧'],
  ['明天几点集合', '八点半，老地方', () => place('大理古城南门', 25.6897, 100.1649), '好的，不见不散'],
  ['我妈寄了一箱石榴，给你留了几个', () => photo('red-apple'), '这个头也太大了吧', '特别甜，晚上给你送过去'],
  ['你家猫好点没', '能吃能睡了，谢谢惦记', () => photo('cat-face'), '胖了一圈哈哈哈', '都是你喂的罐头'],
  ['这个月账单你看了吗', '看了，电费比上月少了', '换了节能灯就是不一样', '早该换了'],
  ['下雨了，记得收衣服', '糟了，我还在外面', '帮你收进来了', '你是我的神！'],
]
const enquiry: Line[] = ['您好，请问店里周日营业吗', '营业的，早上九点到晚上八点', '好的，那我周日过去看看', '欢迎欢迎']

/**
 * The first member becomes owner and the second admin; `talk` pairs a member's id with a line, in
 * posting order.
 */
const seedGroups: { name: string; face: string; members: number[]; talk: [number, Line][] }[] = [
  {
    name: '苍山徒步小队',
    face: 'mountain',
    members: [3, 1, 2, 5, 6, 8, 9, 10],
    talk: [
      [3, '本周六清碧溪，还有两个名额'],
      [2, '算我一个'],
      [8, '我也去，需要带雨衣吗'],
      [3, '带上吧，山上说变就变'],
      [1, () => photo('national-park')],
      [1, '上周的照片，云海绝了'],
      [5, '好看，下次一定赶上'],
      [9, '集合地点发一下？'],
      [3, () => place('感通寺停车场', 25.6402, 100.1703)],
      [6, '收到'],
    ],
  },
  {
    name: '古城茶友会',
    face: 'teacup-without-handle',
    members: [4, 1, 2, 3, 5, 7, 9, 10],
    talk: [
      [4, '新到一批老白茶，周日下午来店里试喝'],
      [5, '几点开始'],
      [4, '两点半，备了点心'],
      [7, () => photo('teapot')],
      [2, '这把壶好漂亮'],
      [9, '我带两个朋友可以吗'],
      [4, '当然，热闹'],
      [1, '那我早点来帮忙摆桌子'],
    ],
  },
  {
    name: '周末读书会',
    face: 'books',
    members: [8, 1, 2, 4, 6, 7, 9],
    talk: [
      [8, '这期共读《我的阿勒泰》，周五前看完第二辑'],
      [6, '已经看完了，笑死在外婆那段'],
      [2, '我也是！李娟太会写了'],
      [7, '店里忙，只看了一半'],
      [8, '没关系，来听听也好'],
      [1, '这次谁带讨论题'],
      [6, '我来吧，列了五个'],
      [
        8,
        () =>
          file('讨论题.txt', '1. 外婆为什么总能找到快乐？\n2. 哪一个场景你最想亲眼看看？\n3. “荒凉”在书里是什么颜色？'),
      ],
    ],
  },
]

/**
 * In seconds. `daysAgo` starts from 9:00 local time: `daysAgo(2, 13)` adds 13 % 11 = 2 hours and
 * 13 * 17 = 221 seconds, giving 11:03:41 two days back.
 */
const hour = 3600

/** A daytime timestamp some days ago. */
export const daysAgo = (days: number, shift: number) =>
  new Date().setHours(9, 0, 0, 0) / 1000 - days * 24 * hour + (shift % 11) * hour + shift * 17

const made = memory('im: seeded elements', () => new Map<Line, Element>())
export function elementOf(line: Line): Element {
  if (typeof line === 'string') return text(line)
  // A line's function runs once, so messages with the same line share one element. That works
  // because modifyMessage replaces a message's element rather than changing it.
  if (!made().has(line)) made().set(line, line())
  return made().get(line)!
}

/** Seeds everybody's history in one of the two environments. */
function seedHistory(test: boolean) {
  const ids = people.filter(isCommonPerson).map(({ id }) => id)
  const account = (id: number) => accountOf({ id }, test)

  // Everybody has a friend request from one stranger and is friends with the rest.
  const stranger = (id: number) => ((id + 3) % ids.length) + 1
  // `stranger` is not mutual, so both ways are tested: with ids 1 to 10, the stranger of 1 is 5,
  // but that of 5 is 9. The formula needs ids that run from 1 without gaps.
  const isStrange = (one: number, other: number) => stranger(one) === other || stranger(other) === one
  let pair = 0
  for (const one of ids)
    for (const other of ids.filter(id => id > one)) {
      pair++
      const chat = chatOf(account(one), account(other))
      const strange = isStrange(one, other)
      // Strangers get one talk, the pair 1 and 2 as many as there are dialogues, and other friends
      // 3 to 6: pair 7 gets 3 + 7 % 4 = 6.
      const count = strange ? 1 : one === 1 && other === 2 ? dialogues.length : 3 + (pair % 4)
      for (let back = count; back > 0; back--) {
        // `back` takes consecutive values, so no dialogue repeats within this loop: pair 7, with
        // `back` from 6 to 1, takes indexes 41 % 12 = 5 down to 36 % 12 = 0.
        const talk = strange ? enquiry : dialogues[(pair * 5 + back) % dialogues.length]!
        const began = daysAgo(back, pair * 7 + back * 3)
        const speakers = (pair + back) % 2 ? [one, other] : [other, one]
        for (const [turn, line] of talk.entries()) {
          // `toReversed` copies; `reverse` would flip `speakers` itself and upset the later turns.
          const [from, to] = turn % 2 ? speakers.toReversed() : speakers
          post(account(from!), account(to!), chat, { element: elementOf(line), time: began + turn * 95 })
        }
      }
      if (!strange) befriend(account(one), account(other))
      // Replaces the counts that `post` built up: every third pair leaves one unread message to
      // whoever did not write last, the other pairs none.
      for (const [reader, participant] of chat.participants)
        participant.unread = pair % 3 === 0 && participant.last?.from !== reader ? 1 : 0
    }
  for (const id of ids)
    askToBeFriends(
      account(stranger(id)),
      account(id),
      ['我是古城读书会的，想认识一下', '朋友推荐的，加个好友吧'][id % 2],
    )

  for (const [index, { name, face, members, talk }] of seedGroups.entries()) {
    const [owner, ...others] = members.map(account)
    const avatar = picture(`pic/${face}.png`, cdn().origin)
    const { groupID } = makeGroup(owner!, { name, avatar, memberList: others })
    const chat = groups().get(groupID)!
    chat.group!.members.get(others[0]!)!.role = 'admin'
    // Messages already in the new group are moved back 40 days, since one dated today would make
    // `post` lift yesterday's talk to its time.
    for (const stored of chat.messages) stored.time = daysAgo(40, index)
    for (const [turn, [from, line]] of talk.entries())
      post(account(from), groupID, chat, {
        element: elementOf(line),
        time: daysAgo(1, index * 4) + turn * 140,
      })
    for (const participant of chat.participants.values()) participant.unread = index === 1 ? 2 : 0
  }

  for (const id of ids) {
    const chat = chatOf(account(id), administrator)
    const data = JSON.stringify({ source: 'user.welcome' })
    const element = { type: 'TIMCustomElem', payload: { data, description: '', extension: '' } } as const
    post(administrator, account(id), chat, { element, time: daysAgo(60, id), noUnread: true })
  }
}

/** More history by the name of its subject: areas add theirs. Each runs once for each environment. */
export const areaSeeds = new Map<string, (test: boolean) => void>()

/** What a single account has, by the user's id: too much to be made at every start. It is made at his first login. */
export const userSeeds = new Map<number, (account: string) => void>()

const seededUsers = memory('im: seeded users', () => new Set<string>())
export function seedUser(id: number, account: string) {
  if (seededUsers().has(account)) return
  seededUsers().add(account)
  userSeeds.get(id)?.(account)
}

const seeded = memory('im: seeded', () => new Set<boolean>())
export function seedChats(test = false) {
  if (seeded().has(test)) return
  // Marked before seeding, because a seed that calls sendAs comes back here and would otherwise
  // start over.
  seeded().add(test)
  seedHistory(test)
  for (const seed of areaSeeds.values()) seed(test)
}
