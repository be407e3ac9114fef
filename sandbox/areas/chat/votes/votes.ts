/*
 * Holds the votes with their options and ballots, seeded with four examples, and makes the chat
 * card that points to one. Seed times are counted from the moment of seeding, so the first three
 * votes start out open and the fourth already closed.
 */
import dayjs from 'dayjs'
import type { VoteRow } from '@/areas/chat/votes/api'
import { table } from '../../../core/tables'
import { custom } from '../../../services/chat/elements'

/**
 * Adds to the listed row what only the detail and the ballot checks need. An option has no stored
 * id, so reordering `options` would change what existing ballots mean.
 */
export interface Vote extends VoteRow {
  userId: number
  intro: string
  /** An option's id is its position, from 1. */
  options: string[]
  /** The chosen options by user id. */
  ballots: Map<number, number[]>
}

/** Phones send and read a vote's times as local ones, so the sandbox keeps them in its machine's zone too. */
export const localTime = (inDays = 0) => dayjs().add(inDays, 'day').format('YYYY-MM-DD HH:mm')

/**
 * Object keys are strings in JavaScript. They are turned back into numbers, since a lookup with a
 * numeric user id would otherwise miss.
 */
const ballots = (chosen: Record<number, number[]>) =>
  new Map(Object.entries(chosen).map(([userId, options]) => [Number(userId), options]))

/**
 * Type 0 allows one choice per ballot, and type 1 in vote 3 allows several.
 */
export const votes = table<Vote>('votes', () => [
  {
    id: 1,
    userId: 4,
    title: '下次聚餐吃什么',
    intro: '人均 80 以内',
    type: 0,
    start_at: localTime(-2),
    end_at: localTime(5),
    options: ['菌子火锅', '白族土八碗', '洱海酸辣鱼'],
    ballots: ballots({ 2: [1], 4: [1], 5: [3], 1402: [2] }),
  },
  {
    id: 2,
    userId: 1,
    title: '冬天几点起跑',
    intro: '',
    type: 0,
    start_at: localTime(-6),
    end_at: localTime(3),
    options: ['六点半', '七点', '七点半'],
    ballots: ballots({ 2: [1], 1401: [2], 1402: [2] }),
  },
  {
    id: 3,
    userId: 2,
    title: '你常跑哪几条路线',
    intro: '得票最多的两条排进下月的计划',
    type: 1,
    start_at: localTime(-6),
    end_at: localTime(10),
    options: ['才村到龙龛', '磻溪 S 湾', '古城到三塔', '大理大学爬坡'],
    ballots: ballots({ 1: [1, 2], 2: [1, 4], 3: [1], 1401: [1, 2, 3] }),
  },
  {
    id: 4,
    userId: 1,
    title: '队服选什么颜色',
    intro: '',
    type: 0,
    start_at: localTime(-8),
    end_at: localTime(-6),
    options: ['橙色', '湖蓝'],
    ballots: ballots({ 1: [1], 2: [1], 1402: [2] }),
  },
])

/**
 * The vote must exist: its title is read without a check.
 */
export const voteCard = (id: number) => custom('vote', id, { id, title: votes.get(id)!.title })
