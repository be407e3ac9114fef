import type { VoteRow } from './api'

/** By the phone's clock. An end that can't be read has passed. With "/" every browser reads the text as a local time. */
export const hasEnded = ({ end_at }: Pick<VoteRow, 'end_at'>) =>
  !(new Date(String(end_at).replaceAll('-', '/')).getTime() > Date.now())

export const isSingleChoice = ({ type }: VoteRow) => type === 0
export const choiceLabel = (vote: VoteRow) => (isSingleChoice(vote) ? '单选' : '多选')

export const percentOf = (count: number, total: number) => (total ? Math.round((count * 100) / total) : 0)
