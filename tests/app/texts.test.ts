import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { decode, encode } from '@/common/navigation/link'
import { getBytes } from '@/common/format/textLength'
import { imgUrl, shareImg, shareImgCutParams } from '@/common/pictures/address'
import { isImage, isVideo } from '@/areas/chat/messages/fileTypes'
import { compareDate, getByte, getChatTime, getHoroscope, gettime, sumAge } from '@/common/format/dateHelper'
import { imUtils, splitText } from '@/common/imTools'
import { expectLog } from '../support/logs'

describe('times', () => {
  const now = new Date(2024, 2, 5, 9, 7, 2)
  beforeEach(() => void vi.useFakeTimers({ now }))
  afterEach(() => void vi.useRealTimers())
  const seconds = now.getTime() / 1000

  test.each([
    ['str', '2024-03-05 09:07:02'],
    ['H:i:s', '09:07:02'],
    ['H:i', '09:07'],
    ['Y-m-d', '2024-03-05'],
    ['Y-m-d H:i', '2024-03-05 09:07'],
    ['ymd', '2024年03月05日'],
    ['ym', '2024年03月'],
  ] as const)('formatDateTime %s', (format, text) => expect(imUtils.formatDateTime(now.getTime(), format)).toBe(text))

  test('formatDateTime without a format gives the six parts', () =>
    expect(imUtils.formatDateTime(now)).toEqual(['2024', '03', '05', '09', '07', '02']))

  test.each([
    ['today', new Date(2024, 2, 5, 8, 5), ' 8:05'],
    ['the same day a month ago', new Date(2024, 1, 5, 9, 5), '2月05日  9:05'],
    ['the same day a year ago', new Date(2023, 2, 5, 21, 5), '2023-03-05  21:05'],
  ])('gettime: %s, from seconds as from milliseconds', (_, then, text) => {
    expect(gettime(then.getTime())).toBe(text)
    expect(gettime(String(then.getTime() / 1000))).toBe(text)
  })

  test.each([
    [-50, '刚刚'],
    [179, '刚刚'],
    [180, '3分钟前'],
    [3600, '1小时前'],
    [86_400, '1天前'],
    [31 * 86_400, '2024-02-03 09:07:02'],
  ])('fromTimer: %i seconds ago', (ago, text) => expect(imUtils.fromTimer(seconds - ago)).toBe(text))

  test.each([
    [0, 'm', '0天0小时0分钟'],
    [93_784, 'm', '1天2小时3分钟'],
    [93_784, 'h', '1天2小时'],
    [-5000, 'm', '0天0小时0分钟'],
  ] as const)('sumAge: %i seconds left', (left, unit, text) => expect(sumAge((seconds + left) * 1000, unit)).toBe(text))

  test('the minute and day boundaries are exact', () => {
    expect([120, 121].map(ago => imUtils.withinMinute((seconds - ago) * 1000, 2))).toEqual([true, false])
    const midnight = new Date(2024, 2, 5).getTime()
    expect([midnight, midnight - 1].map(imUtils.timeStampToIsToday)).toEqual([true, false])
  })
})

test.each([
  ['2024-03-05', '2024-03-04', 3],
  ['2024-3-5', '2024/03/05', 2],
  ['2024-03-05', '2024-03-05 00:01', 1],
])('compareDate %s, %s', (a, b, result) => expect(compareDate(a, b)).toBe(result))

test.each([
  [-1, ''],
  [1023, '1023B'],
  [1024, '1.0KB'],
  [1024 ** 2, '1.0M'],
  [1.5 * 1024 ** 3, '1.5G'],
])('getByte %i', (size, text) => expect(getByte(size)).toBe(text))

describe('chat texts', () => {
  const link = (text: string, url = text) => ({ kind: 'link', text, url })
  const text = (text: string) => ({ kind: 'text', text })
  const sticker = (text: string, file: string) => ({
    kind: 'emoji',
    text,
    url: imgUrl(`zozive_daz/static/img/emojiNew/${file}.png`),
  })
  test.each([
    ['你好[微笑][不存在]', [text('你好'), sticker('[微笑]', '100'), text('[不存在]')]],
    ['[猪头][[OK]', [sticker('[猪头]', '205'), text('['), sticker('[OK]', '186')]],
    ['看www.a-b.com/x?y=1#z吧', [text('看'), link('www.a-b.com/x?y=1#z', 'http://www.a-b.com/x?y=1#z'), text('吧')]],
    ['[https://a.example.cn:80/(b)]', [text('['), link('https://a.example.cn:80/(b)'), text(']')]],
    ['javascript:alert(1) a.com', [text('javascript:alert(1) a.com')]],
    ['', []],
  ])('%s', (message, parts) => expect(splitText(message)).toEqual(parts))

  test('without links only stickers are found', () =>
    expect(splitText('www.a.com[666]', false)).toEqual([text('www.a.com'), sticker('[666]', '170')]))
})

test('people are grouped by first letter, with the rest last', () => {
  const [b, one, a, zhang] = ['bo', '1', 'An', '张'].map(name => ({ name }))
  expect(Object.entries(imUtils.data_letter_sort([b, one, a, zhang] as { name: string }[], 'name'))).toEqual([
    ['A', [a]],
    ['B', [b]],
    ['#', [one, zhang]],
  ])
  expect(imUtils.data_letter_sort([], 'x' as never)).toEqual({ '#': [] })
})

test('large numbers, name lengths and URLs', () => {
  expect([9999, 12_345].map(imUtils.numFormat)).toEqual([9999, '1.2'])
  expect(['abc', '群聊', '😀', 'ｶ', '~\x7f'].map(getBytes)).toEqual([3, 6, 6, 1, 4])
  expect(['MP4', 'mp3'].map(isVideo)).toEqual([true, false])
  expect(['JPG', 'webp'].map(isImage)).toEqual([true, false])
  expect(imgUrl('a.png')).toBe(`${location.origin}/files/a.png`)
  expect(imgUrl('/go?http://a.com')).toBe('/go?http://a.com')
  const small = shareImg('http://a.com/b.png?c=1', 500, 400, 'fill')
  expect(small).toBe('http://a.com/b.png?c=1?x-oss-process=image/resize,h_500,w_400,m_fill')
  expect(shareImgCutParams(small)).toBe('http://a.com/b.png?c=1')
  for (const text of ['https://a.com/?q=中文&b=50%#é', '']) expect(decode(encode(text))).toBe(text)
  expect(decode('not from us')).toBe('')
})

test.each([
  ['2024-12-21', '射手座'],
  ['2024-12-22', '摩羯座'],
  ['2024-01-19', '摩羯座'],
  ['2024-01-20', '水瓶座'],
])('the sign of %s is %s', (date, sign) => expect(getHoroscope(date)).toBe(sign))

test('a message gets a time only more than five minutes after the last, in seconds or milliseconds', () => {
  expect(getChatTime(1_700_000_300, 1_700_000_000_000)).toBeUndefined()
  expect(getChatTime(1_700_000_301, 1_700_000_000_000)).toBe(gettime(1_700_000_301))
})

test('dates are read in both orders; hour 24 carries over, and anything else is refused', () => {
  expectLog('时间格式错误')
  const midnight = new Date(2024, 2, 5).getTime() / 1000
  const { dateToTimeStamp, dateTimeToTimeStamp } = imUtils
  expect(['2024-03-05', '03/05/2024', '2024-3-5', '0999-03-05'].map(dateToTimeStamp)).toEqual([
    midnight,
    midnight,
    false,
    false,
  ])
  expect(['03/04/2024 24:00:00', '2024-03-05 25:00:00', '2024-03-05'].map(dateTimeToTimeStamp)).toEqual([
    midnight,
    false,
    false,
  ])
})

test('the first row of each value stays: whole numbers rising, then the others as they came', () => {
  const rows = ['b', 9, 'constructor', 2, 'b'].map((key, at) => ({ key, at }))
  expect(imUtils.combineObjectInList(rows, 'key').map(({ at }) => at)).toEqual([3, 1, 0, 2])
})
