import type { PersonSeed } from '../../../core/people'

/** Two friends of user 1: one has talked with him for fourteen months, the other has sent every kind of message. */
export const seedPeople: PersonSeed[] = [
  { id: 1401, nickname: '苏念', face: 'woman-teacher' },
  { id: 1402, nickname: '顾清和', face: 'man-scientist' },
]
