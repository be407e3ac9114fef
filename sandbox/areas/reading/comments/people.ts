/*
 * Supplies people with ids 2851 to 2856, the ids that the seeded comments and likes use as authors
 * and fans.
 */
import type { PersonSeed } from '../../../core/people'

export const seedPeople: PersonSeed[] = [
  { id: 2851, nickname: '苍山脚下', face: 'snow-capped-mountain' },
  { id: 2852, nickname: '晚来风', face: 'leaf-fluttering-in-wind' },
  { id: 2853, nickname: '杨老师', face: 'woman-teacher' },
  { id: 2854, nickname: '早班车', face: 'bus' },
  { id: 2855, nickname: '半卷书', face: 'owl' },
  { id: 2856, nickname: '南门阿婆', face: 'old-woman' },
]
