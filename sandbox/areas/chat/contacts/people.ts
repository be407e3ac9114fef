import type { PersonSeed } from '../../../core/people'

/** People in each relation to user 1, one with a long blacklist and one with thousands of friends: see `seed.ts`. */
export const seedPeople: PersonSeed[] = [
  { id: 3001, nickname: '门卫老赵', face: 'man-guard' },
  { id: 3002, nickname: 'Sunny晴天', face: 'sun-with-face' },
  { id: 3003, nickname: '远山', face: 'snow-capped-mountain' },
  { id: 3004, nickname: '南风知我意', face: 'wind-face' },
  { id: 3005, nickname: '低价代购', face: 'shopping-bags' },
  { id: 3006, nickname: '古城百事通', face: 'owl' },
  { id: 3007, nickname: '人人都认识的老梁', face: 'postbox' },
]
