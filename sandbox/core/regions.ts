import { createRequire } from 'node:module'
import { areaList } from '@vant/area-data'

export interface Region {
  id: number
  name: string
  pinyin: string
}

/** The dictionary loads at first use: it is slow to parse, and few tests list regions. */
function initialOf(name: string) {
  const { pinyin }: typeof import('pinyin-pro') = createRequire(import.meta.url)('pinyin-pro')
  return pinyin(name[0]!, { toneType: 'none' })[0]!.toUpperCase()
}

const { province_list, city_list, county_list } = areaList
const levels = [province_list, city_list, county_list]
const inner = (list: Record<string, string>, start: string) =>
  Object.entries(list)
    .filter(([code]) => code.startsWith(start))
    .map(([code, name]) => ({
      id: Number(code),
      name,
      pinyin: initialOf(name),
    }))

export const provinces = () => Object.entries(province_list).map(([code, name]) => ({ id: Number(code), name }))

/** The child regions of `parent`. Level 1 lists the provinces. */
export const regionsUnder = (parent: string, level: number): Region[] =>
  inner(levels[level - 1] ?? {}, level === 1 ? '' : parent.slice(0, 2 * (level - 1)) || 'none')

const districts = new Map(
  Object.entries(county_list)
    .toReversed()
    .map(([id, name]) => [name, Number(id)]),
)
/** A district's id by its name; the first, if several share the name. */
export const area = (name: string) => districts.get(name)!

/** The names of a district's province, city and the district itself. */
export const regionPath = (district: number) =>
  [
    province_list[`${String(district).slice(0, 2)}0000`],
    city_list[`${String(district).slice(0, 4)}00`],
    county_list[district],
  ] as [string, string, string]
/** The same in one line; empty without a district. */
export const regionText = (district: number | undefined) => (district ? regionPath(district).join(' ') : '')
