import type { ExamQuestion } from '../api'

/** Undefined for a question that isn't marked, such as a picture. */
export const verdictOf = ({ is_right }: ExamQuestion) =>
  String(is_right) === '1' ? 'right' : String(is_right) === '0' ? 'wrong' : undefined
