/*
 * Supplies the starting moments and their likes and comments. Both exported functions walk the
 * same `entries()` list and work out moment ids from positions in it, which is what ties a
 * reaction to its moment. Small helpers write each kind of `value` in the form that the views
 * later read back. Times are ages counted back from now, in milliseconds.
 */
import type { MomentPage } from '@/areas/chat/moments/api'
import { day, hour, minute } from '../../../core/time'
import { film } from '../../../services/cdn/films'
import { landmarks } from '../../../services/map/places'
import { goods } from '../../mall/goods'
import { landscapePath } from './covers'
import type { Reaction, StoredMoment } from './rows'

type Source = Pick<StoredMoment, 'source' | 'value'>
/** Who, what, and the index of the comment that it answers. */
type SeedComment = [user: number, content: string, answers?: number]
/**
 * An entry without `source` becomes a plain text moment.
 */
interface Extras extends Partial<Source> {
  place?: keyof typeof landmarks
  likes?: number[]
  comments?: SeedComment[]
}

/**
 * Paths are kept as JSON, and the view parses them and makes addresses of them.
 */
const images = (...paths: string[]): Source => ({ source: 'image', value: JSON.stringify(paths) })
const emoji = (names: string) => images(...names.split(' ').map(name => `pic/${name}.png`))
/**
 * The size is appended to the path: a film of 640 by 360 would end in `?w=640&h=360`.
 */
function video(name: string, shape: 'tall' | 'wide'): Source {
  const { path, width, height } = film(name, { shape })
  return { source: 'video', value: `${path}?w=${width}&h=${height}` }
}
/**
 * The id comes before the first comma and the share code after it. Item 5 shared by user 3 gives
 * `5,mall_goods-5-3`.
 */
const mallGoods = (id: number, sharer: number): Source => ({
  source: 'goods',
  value: `${id},mall_goods-${id}-${sharer}`,
})
/**
 * The id is a string and may hold two numbers, as `1,1001` does for the chapter.
 */
const page = (source: string, name: string, thumb: string, id = '1'): Source => ({
  source: 'page',
  value: JSON.stringify({ id, source, name, thumb: `pic/${thumb}.png` } satisfies MomentPage),
})

const longStory =
  '搬来大理整整三年了。刚来的时候只带了一个箱子，想着住一个月就走。后来认识了卖花的阿婆，学会了分辨十几种菌子，知道了哪条巷子的饵块最香，也习惯了下午四点准时刮起来的风。有人问我后不后悔，我想了想，大概只后悔没有早点来。谢谢这三年里每一位来院子里喝过茶的朋友，门一直开着，随时回来坐坐。'

/** Newest first: age, author, text and the rest. */
// prettier-ignore
const entries = (): [age: number, user: number, content: string, extras?: Extras][] => [
  [12 * minute, 2, '周末的院子，什么都开了', { ...emoji('tulip sunflower rose hibiscus cherry-blossom blossom'), place: 'dali', likes: [3, 4, 8], comments: [[3, '向日葵是我给的种子吧'], [2, '就是那一包，全活了', 0]] }],
  [2 * hour, 1, '早起爬到半山，等到了这一刻', { ...images(landscapePath('dawn')), likes: [2, 4], comments: [[3, '这是几点的光？'], [1, '六点四十，冻得手抖', 0], [2, '下次带上我']] }],
  [5 * hour, 4, '新到的老白茶，开汤给大家看看', { ...video('teapot', 'wide'), place: 'xizhou', likes: [1] }],
  [9 * hour, 3, '回购第三次了，真心推荐', { ...mallGoods(goods.all[0]!.id, 3), comments: [[8, '已下单']] }],
  [day, 8, longStory, { likes: [1, 2, 3, 4, 6, 9] }],
  [day + 3 * hour, 5, '盘点完毕，明天照常开门', emoji('package')],
  [2 * day, 2, '今年的报告写得很实在', page('noticeRich', '平台年度报告发布', 'newspaper')],
  [3 * day, 1, '今天的晚饭，全是市集上买的', { ...emoji('tomato mushroom leafy-green ear-of-corn broccoli'), likes: [8] }],
  [4 * day, 6, '第一次发朋友圈，大家好呀', { comments: [[1, '欢迎欢迎']] }],
  [5 * day, 4, '写了写我们这十年', page('story', '一家茶室的十年', 'teacup-without-handle')],
  [6 * day, 1, '洱海边的日落，三十秒也看不够', { ...video('sunset', 'tall'), comments: [[4, '美得不像话']] }],
  [8 * day, 3, '果园丰收，九宫格安排', emoji('red-apple pear peach grapes tangerine strawberry cherries watermelon lemon')],
  [11 * day, 1, '这家的青提，比想象中还甜', { ...mallGoods(goods.all[1]!.id, 1), likes: [3] }],
  [15 * day, 8, '这期共读的书', page('chapter', '第一章 开门之前', 'open-book', '1,1001')],
  [19 * day, 1, '下了一整天的雨，适合什么都不做', { likes: [2] }],
  [26 * day, 2, '来昆明看海鸥', { ...images(landscapePath('lake')), place: 'kunming' }],
  [33 * day, 1, '两位新室友', emoji('cat-face dog-face')],
  [41 * day, 1, '周五晚上一起来听', page('booking', '周五晚八点，菌子上新', 'mushroom')],
  [58 * day, 4, '店休一天，上山采茶', emoji('herb')],
  [75 * day, 1, '露营三件套', emoji('camping fire hot-beverage')],
  [370 * day, 1, '这一年，走了很多路', { ...emoji('mountain national-park water-wave sunrise'), likes: [2, 3] }],
  [385 * day, 2, '去年今日，第一场雪', emoji('snowman')],
  [400 * day, 1, '西湖还是老样子', { ...images(landscapePath('dusk')), place: 'hangzhou' }],
  [430 * day, 3, '新修的小路通到山脚了'],
  [455 * day, 1, '开始学画画，第一张', emoji('artist-palette')],
  [480 * day, 1, '从今天起，好好记录生活'],
]

/**
 * The list runs from newest to oldest, so counting down gives newer moments higher ids: of 26
 * entries, the first gets 26 and the last gets 1.
 */
const idAt = (index: number, all: unknown[]) => all.length - index

export const seedMoments = () =>
  entries().map(([age, userId, content, extras], index, all): StoredMoment => {
    // Missing extras fall back to an empty object, and the defaults then give a text moment with
    // no value and no place.
    const { source = 'text', value = '', place }: Extras = extras ?? {}
    // Without a place, name and coordinates all become empty strings.
    const { name = '', latitude = '', longitude = '' } = place ? landmarks[place] : {}
    const position = { address: name, latitude: String(latitude), longitude: String(longitude) }
    return { id: idAt(index, all), userId, content, source, value, ...position, at: Date.now() - age }
  })

/** On the moments of the last three hours, the first like and the comments are unread. */
export function seedReactions() {
  const reactions: Reaction[] = []
  entries().forEach(([age, , , { likes = [], comments = [] } = {}], index, all) => {
    // Ids count on through the whole list, across moments. `turn` is the number of minutes after
    // the moment was published.
    const add = (reaction: Pick<Reaction, 'type' | 'userId' | 'content' | 'parentId' | 'isRead'>, turn: number) =>
      reactions.push({
        ...reaction,
        id: reactions.length + 1,
        momentId: idAt(index, all),
        at: Date.now() - age + turn * minute,
      })
    // Likes fall at minutes 1, 2, 3 and so on. They are pushed before the comments, and the parent
    // ids below rely on that.
    likes.forEach((userId, at) => add({ type: 'like', userId, content: '', isRead: age > 3 * hour || at > 0 }, at + 1))
    // The id that the first comment is about to get. The newest moment has three likes, with ids 1
    // to 3, so this is 4, and a comment that answers index 0 gets parent 4.
    const firstComment = reactions.length + 1
    comments.forEach(([userId, content, answers], at) => {
      const parentId = answers === undefined ? undefined : firstComment + answers
      // Comments start at minute 5. The newest moment is just 12 minutes old, so a turn above 12
      // there would lie in the future.
      add({ type: 'comment', userId, content, parentId, isRead: age > 3 * hour }, at + 5)
    })
  })
  return reactions
}
