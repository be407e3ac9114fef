import type { PersonSeed } from '../../../core/people'

/** Customers of the shops of 13800000004. */
export const seedPeople: PersonSeed[] = [
  { id: 2601, nickname: '喝茶的老周', face: 'old-man' },
  { id: 2602, nickname: '半山听雨', face: 'woman-teacher' },
  { id: 2603, nickname: '爱逛古城的小鱼', face: 'tropical-fish' },
  { id: 2604, nickname: '民宿采购阿凯', face: 'man-office-worker' },
]
