import type { PersonSeed } from '../../../core/people'

export const seedPeople: PersonSeed[] = [
  /** The tutor of user 3. */
  { id: 2901, nickname: '何老师', face: 'woman-teacher' },
  /** Leads 2,000 members, for the benchmarks. */
  { id: 2902, nickname: '千帆', face: 'sailboat' },
]
