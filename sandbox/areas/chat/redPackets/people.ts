import type { PersonSeed } from '../../../core/people'

/** A friend of user 1 who loves red packets. */
export const seedPeople: PersonSeed[] = [{ id: 1451, nickname: '唐小糖', face: 'woman-singer' }]
