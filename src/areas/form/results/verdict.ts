import type { ExamQuestion } from '../api'

/** Undefined for a question that isn't marked, such as a picture. */
export const verdictOf = ({ is_right }: ExamQuestion) =>
  is_right === 1 ? 'right' : is_right === 0 ? 'wrong' : undefined
