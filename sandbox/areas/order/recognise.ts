import { areaList } from '@vant/area-data'

/* Extracts name, mobile number and address from pasted text, in any order. */

interface Place {
  code: number
  name: string
  under: Place[]
}
const places = (list: Record<string, string>, start: string, under: (code: string) => Place[]): Place[] =>
  Object.entries(list)
    .filter(([code]) => code.startsWith(start))
    .map(([code, name]) => ({ code: Number(code), name, under: under(code) }))
const { province_list, city_list, county_list } = areaList
let provinces: Place[] | undefined
const country = () =>
  (provinces ??= places(province_list, '', province =>
    places(city_list, province.slice(0, 2), city => places(county_list, city.slice(0, 4), () => [])),
  ))

/** How many characters at `at` match a region's name. Short forms count: "大理州" for "大理白族自治州", "成都" for "成都市". */
function matchLength(name: string, text: string, at: number) {
  let same = 0
  while (same < name.length && text[at + same] === name[same]) same++
  if (same === name.length) return same
  if (same < 2) return 0
  if (/.自治|特别/.test(name)) return text[at + same] === name.at(-1) ? same + 1 : same
  return same === name.length - 1 ? same : 0
}

interface Region {
  code: number
  from: number
  to: number
  letters: number
}
/**
 * The region with the longest match. Ambiguous matches don't count: five cities have a "鼓楼区", and "北京" alone may be a
 * street.
 */
function regionIn(text: string): Region | undefined {
  let best: Region[] = [{ code: 0, from: 0, to: 0, letters: 0 }]
  const search = (level: Place[], from: number, at: number, letters: number) => {
    for (const { code, name, under } of level) {
      const more = matchLength(name, text, at)
      if (more) {
        const found = { code, from, to: at + more, letters: letters + more }
        if (letters || text[at + more - 1] === name.at(-1)) {
          if (found.letters > best[0]!.letters) best = [found]
          else if (found.letters === best[0]!.letters) best.push(found)
        }
        search(under, from, at + more + /^[\s,，、/-]*/.exec(text.slice(at + more))![0].length, found.letters)
      }
      search(under, from, at, letters)
    }
  }
  for (let from = 0; from < text.length - 1; from++) search(country(), from, from, 0)
  return best[0]!.code && best.every(({ code }) => code === best[0]!.code) ? best[0] : undefined
}

const mobile = /(?<!\d)(?:(?:\+|00)?86[\s-]*)?(1[3-9]\d(?:[\s-]?\d){8})(?!\d)/
const labelledName =
  /(?:收[货件]人|联系人)?(?:姓名|收[货件]人|联系人)(?!姓名|电话|手机|地址|信息)\s*[:：]?\s*([^\s,，;；。:：\d]+)/
const label =
  /^(?:(?:收[货件]|联系|详细|所在)?人?(?:信息|电话|手机|手机号|手机号码|号码|方式|地址|地区|区域)|省市区|邮编|\d{6})$/
const words = (text: string) => text.split(/[\s,，;；。:：]+/).filter(word => word && !label.test(word))
const isName = (word: string) =>
  /^(\p{Script=Han}{2,4}|\p{Script=Han}+·\p{Script=Han}+|[a-z]{2,20})$/iu.test(word) &&
  !/[省市区县镇乡村路街道号栋室楼园苑巷弄]$/.test(word)

/** Parts that aren't found are empty. `region` is the code of the most specific region found. */
export function recognise(text: string) {
  const [number = '', digits = ''] = mobile.exec(text) ?? []
  const withoutNumber = number ? text.replace(number, '\n') : text
  const [labelled = '', called] = labelledName.exec(withoutNumber) ?? []
  const rest = labelled ? withoutNumber.replace(labelled, '\n') : withoutNumber
  const region = regionIn(rest)
  const before = words(rest.slice(0, region?.from ?? 0))
  const after = words(rest.slice(region?.to ?? 0))
  const name = called ?? before.find(isName) ?? after.findLast(isName) ?? ''
  return {
    name,
    mobile: digits.replace(/\D/g, ''),
    region: region?.code,
    street: after.filter(word => word !== name).join(' '),
  }
}
