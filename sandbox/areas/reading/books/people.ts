import type { PersonSeed } from '../../../core/people'

/** They have read nothing and hold no card. */
export const seedPeople: PersonSeed[] = [
  { id: 2801, nickname: '灯下客', face: 'candle' },
  { id: 2802, nickname: '枕边书', face: 'crescent-moon', newcomer: true },
]
