import type { Region } from '@/common/regions/api'

/** Item texts under one letter. */
export interface IndexedGroup {
  letter: string
  data: string[]
}

export interface IndexedItem {
  /** Its group's letter. */
  key: string
  name: string
  /** The region's own id, which is the `pid` of the level below. */
  pid: string
  /** Longitude and latitude. */
  lan: string
  lat: string
  itemIndex: number
  checked: boolean
}

export interface IndexedSection {
  title: string
  key: string
  itemIndex: number
  items: IndexedItem[]
}

const itemText = ({ name, id, lan = '', lat = '' }: Region) => `${name}&${id}#${lan}*${lat}`

/** The groups stand in the order in which their letters first occur. */
export const groupByLetter = (rows: Region[]): IndexedGroup[] =>
  [...new Set(rows.map(({ pinyin }) => pinyin))].map(letter => ({
    letter,
    data: rows.filter(({ pinyin }) => pinyin === letter).map(itemText),
  }))

function parseItem(text: string) {
  const [, name = '', pid = '', lan = '', lat = ''] = /^([^&]*)&?([^#]*)#?([^*]*)\*?(.*)$/s.exec(text)!
  return { name, pid, lan, lat }
}

/** One section for each group that has items. */
export const sectionsOf = (groups: IndexedGroup[]): IndexedSection[] =>
  groups
    .map(({ letter, data }, itemIndex) => ({
      title: letter,
      key: letter,
      itemIndex,
      items: data.map((text, at) => ({ key: letter, ...parseItem(text), itemIndex: itemIndex + at, checked: false })),
    }))
    .filter(({ items }) => items.length)
