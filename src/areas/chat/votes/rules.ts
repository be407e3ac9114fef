import dayjs from 'dayjs'
import type { VoteRow } from './api'

/** By the phone's clock. An end that can't be read has passed. */
export const hasEnded = ({ end_at }: Pick<VoteRow, 'end_at'>) => !dayjs(end_at).isAfter(dayjs())

export const isSingleChoice = ({ type }: VoteRow) => type === 0
export const choiceLabel = (vote: VoteRow) => (isSingleChoice(vote) ? '单选' : '多选')

export const percentOf = (count: number, total: number) => (total ? Math.round((count * 100) / total) : 0)
