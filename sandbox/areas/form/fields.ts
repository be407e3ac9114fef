import type { Numeric, SurveyField } from '@/areas/form/api'

/* Short ways to write a form's fields. */

type Rules = Record<string, Numeric>

export const field = (type: string, title: string, rules?: Rules, placeholder = ''): SurveyField => ({
  title,
  type: {
    value: type,
    placeholder,
    ...(rules && { valid: Object.entries(rules).map(([key, value]) => ({ key, value })) }),
  },
})

/** `options` are separated by blanks; a leading "*" marks a default. */
export function choice(type: 'radio' | 'checkbox' | 'select', title: string, options: string, rules?: Rules) {
  const made = field(type, title, rules)
  made.type.select = options
    .split(' ')
    .map(option => ({ name: option.replace('*', ''), is_default: Number(option.startsWith('*')) }))
  return made
}

/** Makes a field a question of an exam. */
export const marked = (question: SurveyField, ...answer: string[]): SurveyField => ({
  ...question,
  type: { ...question.type, exam: { answer } },
})

export const nameField = () => field('text', '姓名', { require: 1, scope: 1, min: 2, max: 10 }, '请输入姓名')
export const mobileField = () => field('text', '手机号', { require: '1', value: 'mobile' }, '请输入手机号')
export const remarkField = (title: string) => field('textarea', title, { scope: '1', min: '5', max: '200' }, '写几句吧')
