import type { PersonSeed } from '../../core/people'

export const seedPeople: PersonSeed[] = [
  // Has 2,000 lines in this month's balance log.
  { id: 2201, nickname: '红包常客', face: 'red-envelope' },
  // Only the wallet's browser test moves this user's money.
  { id: 2202, nickname: '精打细算', face: 'abacus' },
]
