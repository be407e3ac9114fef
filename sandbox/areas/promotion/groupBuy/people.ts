import type { PersonSeed } from '../../../core/people'

/** The crowd of all three programmes: they fill groups, order for red packets and follow cards. */
export const seedPeople: PersonSeed[] = [
  ['苍山雪', 'snowman'],
  ['下关风', 'woman-teacher'],
  ['上关花', 'tulip'],
  ['洱海月', 'woman-singer'],
  ['喜洲粑粑', 'man-cook'],
  ['扎染阿婆', 'old-woman'],
  ['骑行的老杨', 'man-biking'],
  ['糖糖妈', 'woman-health-worker'],
  ['一只橘猫', 'cat-face'],
  ['双廊船长', 'man-pilot'],
  ['小雨淅淅', 'girl'],
  ['木匠阿鹏', 'man-mechanic'],
].map(([nickname, face], i) => ({ id: 2750 + i, nickname: nickname!, face: face! }))
