import dayjs from 'dayjs'
import { imgUrl } from './pictures/address'

/* ---- stickers and links in chat texts ---- */

let file = 100
/** The stickers, in the panel's pages. `alt` represents a sticker in a message's text. */
export const emojiList = [
  '微笑 撇嘴 色 发呆 得意 流泪 害羞 闭嘴 睡 大哭 尴尬 发怒 调皮 呲牙 惊讶 难过 囧 抓狂 吐 偷笑 愉快 白眼 傲慢 困 惊恐 憨笑 悠闲 咒骂 疑问 嘘 晕 衰 骷髅 敲打 再见 擦汗 抠鼻 鼓掌 坏笑 右哼哼 鄙视 委屈 快哭了 阴险 亲亲 可怜 笑脸 生病',
  '脸红 破涕为笑 恐惧 失望 无语 嘿哈 捂脸 奸笑 机智 皱眉 耶 吃瓜 加油 汗 天啊 Emm 社会 旺柴 好的 打脸 哇 翻白眼 666 让我看看 叹气 苦涩 裂开 嘴唇 爱心 心碎 拥抱 强 弱 握手 胜利 抱拳 勾引 拳头 OK 合十 啤酒 咖啡 蛋糕 玫瑰 凋谢 菜刀 炸弹 便便',
  '月亮 太阳 庆祝 礼物 红包 發 福 烟花 西瓜 猪头',
].map(page => page.split(' ').map(name => ({ url: `${file++}.png`, alt: `[${name}]` })))

/** A sticker's URL, by its file name. */
export const emojiUrl = (url: string) => imgUrl(`zozive_daz/static/img/emojiNew/${url}`)

const stickers = new Map(emojiList.flat().map(({ url, alt }) => [alt, url]))
const sticker = [...stickers.keys()].map(alt => alt.replace(/[[\]]/g, '\\$&')).join('|')
const link = String.raw`(?:https?://|www\.)[\w@-]+(?:\.\w[\w:-]+)+(?:/[\w()~#&=?+%/.-]*)?`
const stickersOnly = new RegExp(`(${sticker})`)
const stickersAndLinks = new RegExp(`(${link}|${sticker})`)

export type TextPart = { kind: 'text'; text: string } | { kind: 'link' | 'emoji'; text: string; url: string }
/** Splits a text into the parts that `<ChatText>` renders. */
export const splitText = (text: string, links = true): TextPart[] =>
  text
    .split(links ? stickersAndLinks : stickersOnly)
    .map((part, at): TextPart => {
      if (at % 2 === 0) return { kind: 'text', text: part }
      const url = stickers.get(part)
      if (url) return { kind: 'emoji', text: part, url: emojiUrl(url) }
      return { kind: 'link', text: part, url: part.startsWith('www.') ? `http://${part}` : part }
    })
    .filter(({ text }) => text)

/* ---- times ---- */

const formats = {
  str: 'YYYY-MM-DD HH:mm:ss',
  'H:i:s': 'HH:mm:ss',
  'H:i': 'HH:mm',
  'Y-m-d': 'YYYY-MM-DD',
  'Y-m-d H:i': 'YYYY-MM-DD HH:mm',
  ymd: 'YYYY年MM月DD日',
  ym: 'YYYY年MM月',
}
/** A number is milliseconds. Without a format: year, month, day, hours, minutes and seconds, each padded. */
export function formatDateTime(time: number | string | Date, format: keyof typeof formats): string
export function formatDateTime(time: number | string | Date): string[]
export function formatDateTime(time: number | string | Date, format?: keyof typeof formats) {
  return format ? dayjs(time).format(formats[format]) : dayjs(time).format('YYYY MM DD HH mm ss').split(' ')
}

/** Now, moved by `offset` milliseconds: as a number, or as a text in `format`. */
function currentTime(format?: keyof typeof formats, offset = 0) {
  const time = Date.now() + offset
  return format ? formatDateTime(time, format) : time
}

function toTimeStamp(text: string, pattern: RegExp) {
  const parts = text.replace(/^(\d\d)\/(\d\d)\/(\d{4})/, '$3-$1-$2').match(pattern)
  const [year = 0, month = 0, day = 0, hours = 0, minutes = 0, seconds = 0] = parts?.slice(1).map(Number) ?? []
  if (year >= 1000 && hours <= 24 && minutes <= 60 && seconds <= 60)
    return new Date(year, month - 1, day, hours, minutes, seconds).getTime() / 1000
  console.warn(parts ? '时间格式错误' : '时间格式错误 E001')
  return false
}
/** The local midnight of "2024-03-05" or "03/05/2024" in seconds; false for any other text. */
const dateToTimeStamp = (text: string) => toTimeStamp(text, /^(\d{4})-(\d\d)-(\d\d)$/)
/** The same for a date that " 09:07:02" follows. */
const dateTimeToTimeStamp = (text: string) => toTimeStamp(text, /^(\d{4})-(\d\d)-(\d\d) (\d\d):(\d\d):(\d\d)$/)

export const withinMinute = (ms: number, minutes: number) => Date.now() - ms <= minutes * 60_000
export const timeStampToIsToday = (ms: number) => dayjs(ms).isSame(dayjs(), 'day')

/** "3分钟前", from a time in seconds. */
function fromTimer(seconds: number) {
  const ago = Math.floor(Date.now() / 1000 - seconds)
  if (ago < 180) return '刚刚'
  if (ago < 3600) return `${Math.floor(ago / 60)}分钟前`
  if (ago < 86_400) return `${Math.floor(ago / 3600)}小时前`
  if (ago < 30 * 86_400) return `${Math.floor(ago / 86_400)}天前`
  return formatDateTime(seconds * 1000, 'str')
}

/* ---- lists and numbers ---- */

/** Groups rows from "A" to "Z" by a field's first letter. "#" holds the rest and always comes last. */
function data_letter_sort<Row>(rows: Row[], field: keyof Row): Record<string, Row[]> {
  const groups: Record<string, Row[]> = {}
  for (const row of rows) {
    const first = String(row[field]).charAt(0).toUpperCase()
    ;(groups[/[A-Z]/.test(first) ? first : '#'] ??= []).push(row)
  }
  const { '#': others = [], ...letters } = groups
  return {
    ...Object.fromEntries(
      Object.keys(letters)
        .sort()
        .map(letter => [letter, letters[letter]!]),
    ),
    '#': others,
  }
}

const compareAscSort =
  <Field extends string>(field: Field) =>
  (a: Record<Field, number>, b: Record<Field, number>) =>
    a[field] - b[field]
const compareDescSort =
  <Field extends string>(field: Field) =>
  (a: Record<Field, number>, b: Record<Field, number>) =>
    b[field] - a[field]

/** The first row for each value of a field. Whole numbers come first, rising; the others keep their order. */
function combineObjectInList<Row>(rows: Row[], field: keyof Row) {
  const first: Record<string, Row> = Object.create(null)
  for (const row of rows) first[String(row[field])] ??= row
  return Object.values(first)
}

const genders = new Map(Object.entries({ unknown: '保密', male: '男', female: '女' }))
const getGender = (gender: string) => genders.get(gender) ?? '未知'

/** 12345 → "1.2": from 10,000 on in units of 万, which the caller appends. */
export const numFormat = (n: number) => (n >= 10_000 ? (n / 10_000).toFixed(1) : n)

export const imUtils = {
  emojiList,
  splitText,
  formatDateTime,
  currentTime,
  dateToTimeStamp,
  dateTimeToTimeStamp,
  withinMinute,
  timeStampToIsToday,
  fromTimer,
  data_letter_sort,
  compareAscSort,
  compareDescSort,
  combineObjectInList,
  getGender,
  numFormat,
}
