import type { PersonSeed } from '../../core/people'

/** She has an activity coupon and has never signed up, so her forms start empty. */
export const seedPeople: PersonSeed[] = [{ id: 2401, nickname: '一帆', face: 'sailboat' }]
