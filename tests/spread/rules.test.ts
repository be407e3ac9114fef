/*
 * Checks the rules behind the regional activities as plain functions, without opening the app. One
 * valid activity and one evaluation are built as the module loads and shared by the tests; a case
 * spreads its changes over a copy, so no case affects another. `problemOf` gives the text of a
 * single problem, or undefined when there is none.
 */
import { expect, test } from 'vitest'
import type { ActivityFields, Evaluation } from '@/areas/spread/api'
import { canMoveStart, problemOf } from '@/areas/spread/editor/check'
import { draftOf } from '@/areas/spread/editor/draft'
import { editableEvaluation, problemOf as evaluationProblem } from '@/areas/spread/evaluation/fields'
import { rowLabel } from '@/areas/spread/list/groups'

const { fields } = draftOf({
  leader_name: ' ',
  leader_tel: '1',
  name: '早市',
  start_at: '2020-05-01 10:00:00',
  end_at: '2020-05-01 10:30:00',
  district_id: 532901,
  latitude: 25.6,
  address: '复兴路',
})

// The second row empties two fields and only the phone is reported, so the order of the checks
// matters. The unchanged activity lasts exactly 30 minutes and passes; 29 minutes 59 seconds
// doesn't. Equal times still get the 30-minute text, while an end one second before the start gets
// its own.
test.each<[Partial<ActivityFields>, string?]>([
  [{}],
  [{ leader_tel: '', name: '' }, '请输入联系电话'],
  [{ end_at: '' }, '请选择活动结束时间'],
  [{ end_at: '2020-05-01 10:29:59' }, '活动结束时间必须大于活动开始时间30分钟'],
  [{ end_at: '2020-05-01 10:00:00' }, '活动结束时间必须大于活动开始时间30分钟'],
  [{ end_at: '2020-05-01 09:59:59' }, '结束时间不得早于开始时间'],
  [{ latitude: '', address: '' }, '请选择详细地址'],
  [{ address: '' }, '请输入详细地址'],
])('an activity with %j: %s', (changes, problem) => {
  expect(problemOf({ ...fields, ...changes })).toBe(problem)
})

test('the start may move until exactly two hours before it', () => {
  // Months count from 0, so this is 1 May, 8:00, for a start at 10:00. One millisecond later is
  // too late.
  const twoHoursBefore = new Date(2020, 4, 1, 8).getTime()
  expect([0, 1].map(later => canMoveStart(fields.start_at, twoHoursBefore + later))).toEqual([true, false])
})

const states = [0, 1].map(key => ({ key, value: '' }))
/**
 * The text '1' matches key 1; 7 matches none, which gives key 0.
 */
const evaluation = editableEvaluation(
  { signin_status: '1', signout_status: 7 },
  { signin_status_list: states, signout_status_list: states },
)

test('a stored state is found as a text too, and an unknown one leaves the first entry', () => {
  expect([evaluation.signin_status, evaluation.signout_status]).toEqual([1, 0])
})

test('without states to choose from, the stored ones are kept', () => {
  const stored = { signin_status: 2, signout_status: 0 }
  expect(editableEvaluation(stored, { signin_status_list: [], signout_status_list: null })).toMatchObject(stored)
})

// A count of -1 is reported before the wrong unit; 50 characters pass, 51 don't.
test.each<[Partial<Evaluation>, string?]>([
  [{ goal_count: 0, goal_unit: '箱', evaluation_in: '好'.repeat(50) }],
  [{ finish_count: '-1', goal_unit: 'x' }, '请输入正确的个人完成数量'],
  [{ goal_unit: 'x' }, '个人目标单位请输入中文'],
  [{ evaluation_after: '好'.repeat(51) }, '请输入50字以内活动后点评'],
])('an evaluation with %j: %s', (changes, problem) => {
  expect(evaluationProblem({ ...evaluation, ...changes })).toBe(problem)
})

test('a row without `is_sign` invites on the list, but not among more results', () => {
  const row = { id: 1, name: '', status: 0, status_text: '', leader_name: '' }
  expect([rowLabel(row, 'all'), rowLabel(row, 'all', true), rowLabel(row, 'my')]).toEqual([
    '我要报名',
    undefined,
    undefined,
  ])
})
