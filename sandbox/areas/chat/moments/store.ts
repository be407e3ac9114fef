/*
 * Holds the tables of moments, reactions and covers that the handlers change and the views read.
 */
import { table } from '../../../core/tables'
import { landscapePath } from './covers'
import type { Reaction, StoredMoment } from './rows'
import { seedMoments, seedReactions } from './seed'

export const moments = table<StoredMoment>('moments', seedMoments)
/**
 * Seeded apart from the moments; the two agree on ids because both count the same list.
 */
export const reactions = table<Reaction>('moment reactions', seedReactions)
/** By user id. */
export const covers = table('moment covers', () => [
  { id: 1, path: landscapePath('lake') },
  { id: 2, path: landscapePath('forest') },
  { id: 4, path: landscapePath('dawn') },
])
