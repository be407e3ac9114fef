import type { Position } from '@/kit/device'
import { landmarks, noise } from '../../services/map/places'
import { trades, type Trade } from './trades'

export interface StoreSeed extends Position {
  id: number
  name: string
  owner: number
  emoji: string
  star: string
  trade: Trade
  /** "epc": an experience centre; "base": an allied merchant. */
  kind: 'epc' | 'base'
}

const names =
  '风花 雪月 南门 云上 拾光 半山 渔歌 青瓦 阿鹏 金花 白鹭 一叶 慢慢 杜鹃 老街 山茶 等风 三月 听松 石榴 小院 稻香 望海 北巷 向阳 归去来 木棉 知味 竹里'.split(
    ' ',
  )

const longName = '苍山脚下三代人的白族私房菜与手工乳扇体验馆（复兴路总店）'

const towns = [
  { centre: landmarks.dali, firstId: 101, count: 80, centres: 56, onOneScreen: 56, owner: 2001, lacks: '亲子乐园' },
  { centre: landmarks.chengdu, firstId: 201, count: 36, centres: 8, onOneScreen: 0, owner: 2002, lacks: '民宿客栈' },
]

/** In four staggered columns, so that 56 stores fit on one screen of the map with their names readable. */
function onScreen(centre: Position, index: number): Position {
  const [column, row] = [index % 4, Math.floor(index / 4)]
  const stagger = (column % 2) * 0.5 + noise(index, 1) * 0.2
  return {
    latitude: centre.latitude + (row + stagger - 7.1) * 0.00092,
    longitude: centre.longitude + (column - 1.65 + noise(index, 2) * 0.3) * 0.00195,
  }
}
/** On a spiral of up to some 4 km. */
function inTown(centre: Position, index: number): Position {
  const radius = 0.0015 + index * 0.001
  return {
    latitude: centre.latitude + Math.sin(index * 2.4) * radius,
    longitude: centre.longitude + Math.cos(index * 2.4) * radius * 0.6,
  }
}

/** The generated stores. `mall/shops.ts` makes their shop rows of them, `stores.ts` the rest. */
export const storeSeeds = () =>
  towns.flatMap(({ centre, firstId, count, centres, onOneScreen, owner, lacks }) => {
    const offered = trades.filter(({ name }) => name !== lacks)
    return Array.from({ length: count }, (_, index): StoreSeed => {
      const id = firstId + index
      const trade = offered[(index * 3) % offered.length]!
      const endings = Object.entries(trade.stores)
      const [ending, emoji] = endings[Math.floor(index / offered.length) % endings.length]!
      return {
        id,
        name: id === 125 ? longName : names[id % names.length] + ending,
        owner,
        emoji,
        star: (3.8 + noise(id, 3) * 1.2).toFixed(1),
        trade,
        kind: index < centres ? 'epc' : 'base',
        ...(index < onOneScreen
          ? onScreen(centre, index)
          : inTown(centre, ((index - onOneScreen) * 7) % (count - onOneScreen))),
      }
    })
  })
