import type { PersonSeed } from '../../core/people'

/** They own the stores that have no online shop behind them. */
export const seedPeople: PersonSeed[] = [
  { id: 2001, nickname: '古城商户联盟', face: 'man-cook' },
  { id: 2002, nickname: '天府商户联盟', face: 'woman-cook' },
]
