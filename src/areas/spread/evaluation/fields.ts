import { isWrongNumber } from '@/common/money'
import type { Evaluation, Numeric, StateList, StateLists, StoredEvaluation } from '../api'

export const comments = [
  { field: 'evaluation_before', label: '活动前' },
  { field: 'evaluation_in', label: '活动中' },
  { field: 'evaluation_after', label: '活动后' },
] as const
export const commentLength = 50

export const amounts = [
  { count: 'goal_count', unit: 'goal_unit', label: '个人目标' },
  { count: 'finish_count', unit: 'finish_unit', label: '个人完成' },
] as const

/** The stored state's entry, or else the first. Without a list to choose from, the stored state stays. */
const keyIn = (list: StateList | null, stored: Numeric | null | undefined) =>
  (list?.find(({ key }) => String(key) === String(stored)) ?? list?.[0])?.key ?? stored ?? ''

export const editableEvaluation = (stored: StoredEvaluation, lists: StateLists): Evaluation => ({
  signin_status: keyIn(lists.signin_status_list, stored.signin_status),
  signout_status: keyIn(lists.signout_status_list, stored.signout_status),
  job_name: stored.job_name ?? '',
  goal_count: stored.goal_count ?? '',
  goal_unit: stored.goal_unit ?? '',
  finish_count: stored.finish_count ?? '',
  finish_unit: stored.finish_unit ?? '',
  evaluation_before: stored.evaluation_before ?? '',
  evaluation_in: stored.evaluation_in ?? '',
  evaluation_after: stored.evaluation_after ?? '',
  evaluation_name: stored.evaluation_name ?? '',
})

/** The first thing that keeps an evaluation from being published. */
export function problemOf(form: Evaluation) {
  const wrong = amounts.find(({ count }) => isWrongNumber(form[count]))
  if (wrong) return `请输入正确的${wrong.label}数量`
  const foreign = amounts.find(({ unit }) => form[unit] && !/[\u4E00-\u9FA5]/.test(form[unit]))
  if (foreign) return `${foreign.label}单位请输入中文`
  const long = comments.find(({ field }) => form[field].length > commentLength)
  return long && `请输入${commentLength}字以内${long.label}点评`
}
