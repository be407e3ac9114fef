/*
 * Supplies the ids of the seeded crowd and turns a user's id into what the app shows of a
 * participant.
 */
import type { Participant } from '@/areas/promotion/people'
import { people, profileOf } from '../../core/people'
import { seedPeople } from './groupBuy/people'

export const crowd = seedPeople.map(({ id }) => id)
/** Goes round, so that any number names somebody. */
export const crowdMember = (index: number) => crowd[index % crowd.length]!

/**
 * There is no fallback, so the id must belong to somebody in `people`.
 */
export const participant = (id: number, origin: string): Participant => profileOf(people.get(id)!, origin)
