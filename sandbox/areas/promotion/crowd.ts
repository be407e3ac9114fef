import type { Participant } from '@/areas/promotion/people'
import { people, picture } from '../../core/people'
import { seedPeople } from './groupBuy/people'

export const crowd = seedPeople.map(({ id }) => id)
/** Goes round, so that any number names somebody. */
export const crowdMember = (index: number) => crowd[index % crowd.length]!

export function participant(id: number, origin: string): Participant {
  const { avatar, nickname } = people.get(id)!
  return { avatar: picture(avatar, origin), nickname }
}
