import type { PersonSeed } from '../../../core/people'

/** They have signed the contracts of user 3. The first also invites user 5 to sign. */
export const seedPeople: PersonSeed[] = [
  ['何静', 'woman-office-worker'],
  ['杨帆', 'sailboat'],
  ['段晓峰', 'man-mechanic'],
  ['金花客栈', 'blossom'],
  ['赵海燕', 'bird'],
  ['李文博', 'man-student'],
  ['喜洲粑粑王姐', 'woman-cook'],
  ['董雪梅', 'cherry-blossom'],
  ['张立新', 'man-teacher'],
  ['苏晴', 'sun-with-face'],
  ['马国强', 'horse-face'],
  ['尹红', 'red-apple'],
].map(([nickname, face], index) => ({ id: 3021 + index, nickname: nickname!, face: face! }))
