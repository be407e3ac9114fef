import type { PersonSeed } from '../../core/people'

/** Has 2,000 lines in this month's balance log. */
export const seedPeople: PersonSeed[] = [{ id: 2201, nickname: '红包常客', face: 'red-envelope' }]
