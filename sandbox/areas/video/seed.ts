/*
 * Builds the videos that the sandbox starts with. Hand-written entries and a generated tea series
 * are listed newest first, then `seedVideos` reverses them and derives ids, likes, shares and
 * times from the position. The tables of videos, likes and comments each call it, and agree on ids
 * because the order is fixed.
 */
import { day, hour } from '../../core/time'
import { film } from '../../services/cdn/films'
import { goodsNamed } from '../mall/goods'
import type { StoredVideo } from './videos'

/** The creator with more than fifty works. */
export const prolificCreator = 4

const wideFilms = ['mountain', 'sunset', 'sheaf-of-rice']
/**
 * A film not named in `wideFilms` is tall.
 */
const filmOf = (emoji: string) => film(emoji, { shape: wideFilms.includes(emoji) ? 'wide' : 'tall' })

/** The film is named by its emoji, the goods by a word of their titles. */
type Entry = [authorId: number, emoji: string, title: string, place?: string, goods?: string]

/** Newest first. */
const featured: Entry[] = [
  [1702, 'red-apple', '霜降后的红富士，掰开就是冰糖心', '大理州宾川县鸡足山镇果园', '红富士 沃柑 蓝莓'],
  [4, 'teapot', '盖碗不烫手的三个小窍门', '大理古城人民路 218 号', '盖碗茶具'],
  [1704, 'mountain', '凌晨四点上苍山，就为了这一眼云海', '苍山洗马潭'],
  [2, 'potted-plant', '阳台上的多肉，入秋全都上色了'],
  [1705, 'guitar', '在洱海边弹一首写给故乡的歌', '才村码头', '民谣吉他'],
  [1, 'artist-palette', '十分钟画一张洱海的明信片', '', '固体水彩 复古钢笔'],
  [3, 'sheaf-of-rice', '沙溪的稻子黄了，今天开镰', '剑川县沙溪镇', '沙溪软米 土鸡蛋'],
  [1703, 'scarf', '一块白布进染缸，捞出来是蓝天白云', '喜洲镇周城村', '扎染围巾'],
  [1702, 'tangerine', '沃柑怎么挑？看屁股就知道', '', '沃柑'],
  [1701, 'herb', '跟着茶娘上山，采今年第一篓春茶', '南涧县无量山', '云雾绿茶 普洱熟茶'],
  [1706, 'violin', '晚风、湖水和一把小提琴'],
  [1, 'artist-palette', '调色盘不洗，反而能调出高级灰'],
  [2, 'potted-plant', '郁金香种球这样种，春节刚好开', '', '郁金香'],
  [1704, 'mountain', '第一次露营，带这几样就够了', '苍山西坡', '双人帐篷 徒步靴'],
  [1702, 'red-apple', '给苹果摘袋，晒足七天太阳'],
]
const solarTerms = '立春 雨水 惊蛰 春分 清明 谷雨 立夏 小满 芒种 夏至 小暑 大暑 立秋 处暑 白露 秋分 寒露 霜降'.split(
  ' ',
)
/**
 * Three works for each of 18 terms: 54, which with the featured one make 55 public works of this
 * creator.
 */
const teaSeries = solarTerms.flatMap((term): Entry[] => [
  [prolificCreator, 'teapot', `${term}喝什么茶？阿岚泡给你看`, '大理古城人民路 218 号', '云雾绿茶 盖碗茶具'],
  [prolificCreator, 'herb', `${term}时节的茶山，是这个样子`, '南涧县无量山'],
  [prolificCreator, 'teacup-without-handle', `${term}的茶点，配一杯熟普刚刚好`, '', '普洱熟茶'],
])
/**
 * Recognised by identity in `seedVideos`, so the same tuples must go into the list, not copies.
 */
const privateOnes: Entry[] = [
  [1, 'artist-palette', '画坏了的一张，先留着'],
  [prolificCreator, 'teapot', '新茶单试拍，还没剪好'],
]
/**
 * Compared by identity too: it gets a path of its own in place of the film's, but keeps the cover.
 */
const withoutFile: Entry = [3, 'sheaf-of-rice', '去年打谷子的老录像']
/** The oldest, with the id 1: the conversations' sample card leads to it. */
const sharedInChat: Entry = [2, 'sunset', '洱海日落三十秒', '洱海生态廊道']

export function seedVideos(): StoredVideo[] {
  // 73 entries, so the ids run from 1 to 73. A new entry raises the ids of all those listed before
  // it; the last place must stay with the one that needs id 1.
  const entries = [...featured, ...privateOnes, withoutFile, ...teaSeries, sharedInChat]
  return entries.toReversed().map((entry, at) => {
    const [authorId, emoji, title, address = '', goods = ''] = entry
    const { path, cover } = filmOf(emoji)
    // Likes and shares are worked out from the position, so they are the same on each call: the
    // second video has 1019 likes, and every ninth from the first on gets 12,000 more. Videos are
    // 20 hours apart, the newest 2 days 20 hours old.
    return {
      id: at + 1,
      authorId,
      title,
      address,
      path: entry === withoutFile ? 'uploads/front/video/removed.mp4' : path,
      cover,
      goodsIds: (goods.match(/\S+/g) ?? []).map(word => goodsNamed(word).id),
      isPrivate: privateOnes.includes(entry),
      otherLikes: privateOnes.includes(entry) ? 0 : ((at * 7919) % 2300) + (at % 9 ? 0 : 12_000),
      shares: privateOnes.includes(entry) ? 0 : (at * 37) % 160,
      at: Date.now() - 2 * day - (entries.length - at) * 20 * hour,
    }
  })
}
