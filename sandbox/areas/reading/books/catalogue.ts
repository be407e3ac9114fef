/*
 * Holds the books of the sandbox, built once from short seeds, and finds them by id. A seed gives
 * the texts and whatever differs from the defaults; the rest is filled in from its position. The
 * chapter limits are plain numbers here and are enforced where chapters are read.
 */
import { refuse } from '../../../core/refuse'

export interface StoredBook {
  id: number
  /** The file in `texts`. */
  text: string
  name: string
  author: string
  intro: string
  /** Of the cover and its plate. */
  hue: number
  /** Of the month card, in cents. */
  price: number
  /** The chapters after these take a card. */
  freeChapters: number
  /** The chapters after these are only lent in print. */
  onlineChapters: number
  /** Besides the sandbox's own users. */
  readers: number
}

type Seed = [text: string, name: string, author: string, intro: string, more?: Partial<StoredBook>]
/**
 * A book's id is its position, counted from 1. Add new ones at the end, since an insertion shifts
 * later ids and with them the chapter ids and page samples.
 */
const seeds: Seed[] = [
  ['shopNotes', '小店经营笔记', '沈半山', '一位店主写给同行的信', { freeChapters: 5, price: 990, readers: 12_000 }],
  ['shijing', '诗经', '佚名', '三百零五篇，中国最早的诗歌总集', { readers: 8632 }],
  ['lunyu', '论语', '孔子弟子', '孔子与弟子的言行录', { freeChapters: 2, price: 3000 }],
  ['chuci', '楚辞', '屈原', '《离骚》与《九歌》', { freeChapters: 1, price: 0 }],
  ['youmengying', '幽梦影', '张潮', '读书、赏花与交友的清言', { onlineChapters: 2 }],
  ['nalan', '纳兰词', '纳兰性德', '人生若只如初见', { freeChapters: 0 }],
  ['recital', '晨读长卷', '澄岫研学中心', '《论语》与《诗经》连排，一气读完'],
  ['tangshi', '唐诗选', '李白 等', '二十四首，写尽山河与别离'],
  ['songci', '宋词选', '苏轼 等', '苏轼、柳永、李清照与辛弃疾', { freeChapters: 6 }],
  ['caocao', '曹操诗集', '曹操', '慷慨悲凉的建安之声'],
  ['nantang', '南唐二主词', '李璟 李煜', '父子两代的词作', { freeChapters: 3 }],
  ['huajian', '花间集', '温庭筠', '最早的文人词选，第一卷', { freeChapters: 4 }],
  ['zhuzi', '朱子家训', '朱柏庐', '一粥一饭，当思来处不易'],
  ['sanzijing', '三字经', '王应麟', '三字一句的启蒙书'],
  ['qianziwen', '千字文', '周兴嗣', '一千个字，从天地说到人事'],
  ['dizigui', '弟子规', '李毓秀', '居家与处世的规矩'],
  ['shenglv', '声律启蒙', '车万育', '云对雨，雪对风', { freeChapters: 3 }],
  ['daxue', '大学', '曾子', '修身、齐家、治国、平天下'],
  ['zhongyong', '中庸', '子思', '不偏不倚的学问', { freeChapters: 2 }],
  ['zengguang', '增广贤文', '佚名', '代代相传的格言与谚语'],
]

/**
 * Spreading the seed's extras last lets them win, even a price or a freeChapters of 0. Infinity
 * means no limit, as no chapter number exceeds it. Hues step by 137 degrees to keep neighbours
 * apart: 14, 151, 288, then 425 % 360 = 65.
 */
export const books = seeds.map(([text, name, author, intro, more], index): StoredBook => ({
  id: index + 1,
  text,
  name,
  author,
  intro,
  hue: (14 + index * 137) % 360,
  price: 600,
  freeChapters: Infinity,
  onlineChapters: Infinity,
  readers: 120 + ((index * 769) % 3100),
  ...more,
}))

/**
 * Ids come as text or numbers. 0, fractions, missing values and text that isn't a number all miss
 * the array and are refused.
 */
export const findBook = (id: string | number | undefined) => books[Number(id) - 1] ?? refuse('书籍不存在')

export const coverPath = ({ id }: StoredBook) => `books/cover-${id}.png`
