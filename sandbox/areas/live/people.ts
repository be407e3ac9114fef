import type { PersonSeed } from '../../core/people'

/** 1701 to 1706 are always on the air; the others are their audience. */
export const seedPeople: PersonSeed[] = [
  { id: 1701, nickname: '云岭茶娘', face: 'woman-farmer' },
  { id: 1702, nickname: '果园阿亮', face: 'man-farmer' },
  { id: 1703, nickname: '扎染小院', face: 'woman-artist' },
  { id: 1704, nickname: '山野向导老杨', face: 'man-mountain-biking' },
  { id: 1705, nickname: '民谣阿七', face: 'man-singer' },
  { id: 1706, nickname: '洱海琴师', face: 'woman-singer' },
  { id: 1711, nickname: '一只狐狸', face: 'fox' },
  { id: 1712, nickname: '团子', face: 'panda' },
  { id: 1713, nickname: '夜猫子', face: 'owl' },
  { id: 1714, nickname: '橘子汽水', face: 'cat-face' },
  { id: 1715, nickname: '慢慢来', face: 'turtle' },
]
