/*
 * Checks, shows and marks the answers to a form. Answers are matched to fields by position
 * throughout, so `answers[3]` belongs to `fields[3]`. A submission goes through checkedAnswers
 * before it is stored; markExam then compares it with the stored rows of other people, and
 * showAnswers prepares stored rows for display. Marking rests on `type.exam`, which withoutKey
 * takes out of a field before it is shown to be filled in.
 */
import type { Answer, ExamResult, SurveyField } from '@/areas/form/api'
import { isCount } from '../../core/fields'
import { picture } from '../../core/people'
import { refuse } from '../../core/refuse'
import { fillouts, type Form } from './forms'

const formats: Record<string, RegExp> = {
  mobile: /^1[3-9]\d{9}$/,
  email: /^\S+@\S+\.\S+$/,
  idcard: /^(\d{15}|\d{17}[\dXx])$/,
}
const timeFormats: Record<string, RegExp> = {
  date: /^\d{4}-\d\d-\d\d$/,
  time: /^\d\d:\d\d$/,
  datetime: /^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/,
}

function isValid({ type }: SurveyField, answer: unknown) {
  const rules = Object.fromEntries((type.valid ?? []).map(({ key, value }) => [key, value]))
  // Rule values come as numbers or numeric strings, so `1` and `'1'` both switch a rule on. A
  // missing rule counts as 0 unless a fallback is given.
  const bound = (key: string, fallback = 0) => Number(rules[key] ?? fallback)
  const options = (type.select ?? []).map(({ name }) => name)

  if (['checkbox', 'images', 'area'].includes(type.value)) {
    if (!Array.isArray(answer)) return false
    if (type.value === 'checkbox') return answer.every(name => options.includes(name))
    if (type.value === 'area') return answer.length === 3 && (!bound('require') || answer.every(Boolean))
    // A nonzero `count` fixes the number of pictures: count 2 with require 1 accepts exactly 2.
    // With count 0, min_count 1 and max_count 4, anything from 1 to 4 is accepted.
    const least = Math.max(bound('require'), bound('count'), bound('min_count'))
    return answer.length >= least && answer.length <= (bound('count') || bound('max_count', Infinity))
  }

  if (typeof answer !== 'string') return false
  if (['radio', 'select'].includes(type.value)) return !answer || options.includes(answer)
  if (type.value in timeFormats) return answer ? timeFormats[type.value]!.test(answer) : !bound('require')
  if (!['text', 'textarea'].includes(type.value)) return true
  // An empty optional text has to leave here, or the length and format rules below would refuse
  // it.
  if (!answer) return !bound('require')
  if (bound('scope') && (answer.length < bound('min') || answer.length > bound('max', Infinity))) return false
  if (bound('unsigned_int') && !isCount(answer)) return false
  if (bound('keep_two') && !/^\d+\.\d\d$/.test(answer)) return false
  return formats[String(rules.value)]?.test(answer) ?? true
}

/** Refuses answers that don't fit the form. */
export function checkedAnswers({ fields }: Form, json: string | undefined): Answer[] {
  // A missing or empty body becomes null and is refused in the same way as a list of the wrong
  // length.
  const answers: unknown = JSON.parse(json || 'null')
  if (!Array.isArray(answers) || answers.length !== fields.length) return refuse('表单内容已变更，请重新打开')
  const wrong = fields.find((field, at) => !isValid(field, answers[at]))
  return wrong ? refuse(`${wrong.title}填写不正确`) : answers
}

/** Stored answers, with their pictures as full addresses. */
export const showAnswers = ({ fields }: Form, answers: Answer[], origin: string) =>
  answers.map((answer, at) =>
    fields[at]?.type.value === 'images' ? [answer].flat().map(path => picture(path, origin)) : answer,
  )

export const withoutKey = (field: SurveyField): SurveyField => ({ ...field, type: { ...field.type, exam: undefined } })

const pointsEach = 20

/** Null for a question that isn't marked. */
function markOf({ type: { exam } }: SurveyField, answer: Answer | undefined) {
  // Single and multiple answers both become a trimmed list, and sorted copies are compared, so the
  // order of ticking doesn't matter: 碧螺春 and 龙井 match the key 龙井 and 碧螺春, while 龙井 alone gives 0.
  const given = [answer ?? ''].flat().map(text => text.trim())
  return exam ? Number(given.toSorted().join() === exam.answer.toSorted().join()) : null
}

export const isExam = ({ fields }: Form) => fields.some(({ type }) => type.exam)

/**
 * The filter drops 0 and null alike, so unmarked questions add nothing: four right answers give 4
 * * 20 = 80.
 */
export const scoreOf = ({ fields }: Form, answers: Answer[]) =>
  fields.filter((field, at) => markOf(field, answers[at])).length * pointsEach

/** Ranks these answers among the best attempt of everybody else. */
export function markExam(form: Form, user: number, answers: Answer[]): ExamResult {
  const score = scoreOf(form, answers)
  // Leaves out the user's own rows, including the one survey/submit has just stored. If three
  // others have 100, 60 and 20, a score of 80 ranks 1 + 1 = 2 among 4 people; equal scores share a
  // rank.
  const others = fillouts.filter(row => row.form === form.id && row.user !== user)
  const peopleIn = (rows: typeof others) => new Set(rows.map(row => row.user)).size
  const markedCount = form.fields.filter(({ type }) => type.exam).length
  return {
    score,
    rank: 1 + peopleIn(others.filter(row => scoreOf(form, row.answers) > score)),
    exam_count: markedCount,
    total_score: markedCount * pointsEach,
    join_count: 1 + peopleIn(others),
    exam_detail: form.fields.map((field, at) => ({
      ...field,
      fill_answer: answers[at]!,
      is_right: markOf(field, answers[at]),
    })),
  }
}
