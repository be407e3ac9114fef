import type { Place, Position } from '@/kit/device'

/* The sandbox's made-up world, in gcj02: a grid of streets, the same everywhere, with a few real landmarks. */

export const landmarks = {
  dali: { name: '大理古城', address: '云南省大理市复兴路', latitude: 25.6934, longitude: 100.1622 },
  xizhou: { name: '喜洲古镇', address: '云南省大理市喜洲镇四方街', latitude: 25.8512, longitude: 100.1306 },
  kunming: { name: '翠湖公园', address: '云南省昆明市五华区翠湖南路67号', latitude: 25.0497, longitude: 102.7043 },
  hangzhou: { name: '西湖', address: '浙江省杭州市西湖区龙井路1号', latitude: 30.2431, longitude: 120.1508 },
  chengdu: { name: '环球中心', address: '四川省成都市天府大道北段1700号', latitude: 30.576459, longitude: 104.06358 },
} satisfies Record<string, Required<Place>>

/** The side of a block between streets, in degrees: some 200 m. */
export const blockSide = 0.002

/** A number from 0 to below 1 that is always the same for the same arguments. */
export function noise(a: number, b: number, salt = 0) {
  const wave = Math.sin(a * 12.9898 + b * 78.233 + salt * 37.719) * 43758.5453
  return wave - Math.floor(wave)
}
const oneOf = <T>(all: T[], index: number) => all[((Math.floor(index) % all.length) + all.length) % all.length]!

const streets = '人民 玉洱 银苍 博爱 叶榆 文献 红龙 洪武 广武 平等 新民 果子园 绿玉 学府 梧桐 望江 长春'.split(' ')
/** The street along the southern side of a row of blocks. */
export const streetName = (row: number) => `${oneOf(streets, row)}路`

export function blockKind(column: number, row: number) {
  const chance = noise(column, row)
  return chance < 0.04 ? 'water' : chance < 0.14 ? 'green' : 'built'
}

const blockNames = '清风 锦绣 云栖 听雨 望山 金桂 水岸 青石 月溪 南薰 松间 朝阳 杏花'.split(' ')
const buildings = '广场 小区 大厦 市集 书院 家园 文化中心 里'.split(' ')
function blockName(column: number, row: number) {
  const ending = { water: '湖', green: '公园', built: oneOf(buildings, noise(column, row, 1) * 100) }
  return oneOf(blockNames, noise(column, row, 2) * 100) + ending[blockKind(column, row)]
}

/** The great-circle distance. */
export function kilometresBetween(a: Position, b: Position) {
  const radians = (degrees: number) => (degrees * Math.PI) / 180
  const haversine = (degrees: number) => Math.sin(radians(degrees) / 2) ** 2
  const narrowing = Math.cos(radians(a.latitude)) * Math.cos(radians(b.latitude))
  return (
    12_742 * Math.asin(Math.sqrt(haversine(b.latitude - a.latitude) + narrowing * haversine(b.longitude - a.longitude)))
  )
}

/** The name and the address of a position. Its province and city are those of the nearest landmark. */
export function placeAt(position: Position) {
  const [column, row] = [Math.floor(position.longitude / blockSide), Math.floor(position.latitude / blockSide)]
  const [landmark] = Object.values(landmarks).toSorted(
    (a, b) => kilometresBetween(position, a) - kilometresBetween(position, b),
  )
  const [, state = '', city = ''] = /^(.+?省)(.+?市)/.exec(landmark!.address)!
  const street = streetName(row)
  const housenumber = `${1 + (Math.abs(Math.floor(position.longitude * 20_000)) % 300)}号`
  const name = kilometresBetween(position, landmark!) < 0.1 ? landmark!.name : blockName(column, row)
  return { name, state, city, street, housenumber, label: state + city + street + housenumber }
}
