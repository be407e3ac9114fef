/*
 * Seeds user 1's favourites and two bundles of merged messages. `addBundle` gives bare chat
 * elements a sender and a time and converts them with `toStored`, while `seedFavourites` writes
 * its rows from a compact list. The two are tied by `everyKindBundleId`: the favourite of source
 * merge points to the bundle by it. All of this runs from the area seed registered at the end, and
 * not for the test environment.
 */
import type { FavouriteSource } from '@/areas/chat/messages/api'
import { toStored } from '@/areas/chat/messages/stored'
import type { Element, Payloads } from '@/common/im/types'
import { day, unixTime } from '../../../core/time'
import { film } from '../../../services/cdn/films'
import { profileOf } from '../../../services/chat/accounts'
import { custom, file, onCdn, photo, place, sticker, text, video, voice } from '../../../services/chat/elements'
import { areaSeeds, daysAgo } from '../../../services/chat/seed'
import { shareCards } from '../history/shareCards'
import { bundles, favourites } from '../records'

/** Fixed, for the list of pages. */
export const everyKindBundleId = 9001
const bundleTitle = '山有木兮与林间小鹿的聊天记录'
const trail = () => file('苍山徒步路线.txt', '中和寺 → 龙眼洞 → 凤眼洞 → 清碧溪，全程约 11 公里，5 小时。')

function seedBundle() {
  // The last share card, the same one that `seedFavourites` keeps, so both show one product.
  const goods = shareCards().at(-1)!
  // The inner bundle is made first, as the merge element below needs its id and title. It gets
  // 9002, the number after the fixed id, which must stay free.
  const nested = addBundle(everyKindBundleId + 1, '群聊的聊天记录', [
    text('周六八点，感通寺门口见'),
    text('记得带雨衣'),
  ])
  // The preview lines repeat the two texts of the inner bundle by hand, so a change there needs
  // one here.
  const abstractList = ['林间小鹿：周六八点，感通寺门口见', '林间小鹿：记得带雨衣']
  addBundle(everyKindBundleId, bundleTitle, [
    text('这周六的安排，我整理好了'),
    place('感通寺停车场', 25.6402, 100.1703),
    trail(),
    voice(5),
    custom('share', 'mall', JSON.stringify(goods).replaceAll('"', '&quot;')),
    photo('national-park'),
    video('snow-capped-mountain', { shape: 'wide' }),
    sticker('sloth'),
    custom('merge', nested.id, { title: nested.title, abstractList, compatibleText: '[聊天记录]', mid: nested.id }),
    custom('redBag', 1, { explain: '早餐我请' }),
    custom('vote', 1, { id: 1, title: '下次聚餐吃什么' }),
  ])
}

function addBundle(id: number, title: string, elements: Element[]) {
  const content = elements.map((element, turn) => {
    // Every third message is by user 1: turns 0 and 1 go to `users_2`, turn 2 to `users_1`. The
    // preview lines in `seedFavourites` follow this split, with one speaker for the first two and
    // another for the third.
    const { userID: from, nick, avatar } = profileOf(turn % 3 === 2 ? 'users_1' : 'users_2')
    const cloudCustomData = element.type === 'TIMLocationElem' ? JSON.stringify({ address: '大理市七里桥感通路' }) : ''
    // Messages are 50 seconds apart, so turn 4 comes 200 seconds after turn 0 and the order by
    // time is the order of the list.
    const message = { ID: `merged-${turn}`, from, nick, avatar, time: daysAgo(3, 1) + turn * 50, cloudCustomData }
    return toStored({ ...element, ...message } as Parameters<typeof toStored>[0])
  })
  return bundles.add({ id, userId: 1, receiveId: 'users_2', source: 'merge', title, content })
}

/** User 1 has kept a message of each kind, and enough texts for a second page. */
function seedFavourites() {
  const goods = shareCards().at(-1)!
  const sunset = film('sunset', { seconds: 12 })
  const { url: voiceUrl } = voice(6).payload as { url: string }
  const { fileName: name, fileUrl: path, fileSize: size } = trail().payload as Payloads['TIMFileElem']
  const abstractList = ['林间小鹿：这周六的安排，我整理好了', '林间小鹿：[位置]', '山有木兮：[文件]']
  const teaHouse = { name: '莫催茶室', address: '大理市苍山圣应峰南麓', latitude: 25.6671, longitude: 100.1452 }
  /** source, author, content, extras */
  const kept: [FavouriteSource, number, string, object?][] = [
    ['text', 4, '老白茶的煮法：5 克茶，400 毫升水，先用沸水润一遍，再小火煮三分钟。喝到一半续水，能煮三四道。'],
    ['image', 2, onCdn('pic/cherry-blossom.png')],
    ['share', 1402, goods.title, { shareData: goods }],
    ['merge', 2, '', { title: bundleTitle, abstractList, compatibleText: '[聊天记录]', mid: everyKindBundleId }],
    ['video', 3, onCdn(sunset.path), { coverUrl: sunset.cover }],
    ['file', 3, name, { name, path, size, fileName: name, fileUrl: path, fileSize: size }],
    ['location', 1402, teaHouse.name, teaHouse],
    ['voice', 1401, voiceUrl, { length: '00:06' }],
    ['text', 5, '店里的 WiFi：chengxiu-guest'],
    ['text', 8, '下期共读《我的阿勒泰》第三辑，周五晚七点半'],
    ['text', 2, '菌子火锅：人民路下段，晚上六点以后要排队'],
    ['text', 3, '石榴放冰箱能存一个月，别洗，套个保鲜袋'],
  ]
  // Extras default to an empty object for rows that have none. The index sets the age, so the list
  // runs from newest to oldest.
  for (const [index, [source, author, content, extras = {}]] of kept.entries()) {
    const { nick: nickname, avatar } = profileOf(`users_${author}`)
    // Ages are odd numbers of days: index 0 is 1 day old, index 2 is 5 and index 3 is 7. The
    // seven-day filter therefore finds the first three, and the twelfth row is 23 days old.
    const updatedAt = Date.now() - (1 + index * 2) * day
    const item = { type: source, content, extras, avatar, nickname, createTime: unixTime(updatedAt) }
    // The merge row has no content text, so its bundle title goes here, where the keyword search
    // reads it.
    const sub_title = source === 'merge' ? bundleTitle : ''
    favourites.add({ userId: 1, source, title: nickname, sub_title, content: [item], updatedAt })
  }
}

areaSeeds.set('favourites', test => {
  // The host keeps them by user, for both environments.
  if (test) return
  seedBundle()
  seedFavourites()
})
