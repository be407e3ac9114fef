/*
 * Registers students, logs them in and resolves their tokens for the other college handlers.
 * Students are separate from the app's users: `login` issues a key of its own kind, and
 * `studentOf` turns it back into the row. Registration returns no token, so a login has to follow.
 */
import { checkCode, findKey, issueKey } from '../../core/codes'
import { isMobile } from '../../core/fields'
import type { Handlers } from '../../core/handlers'
import { refuse } from '../../core/refuse'
import { table } from '../../core/tables'

export interface Student {
  id: number
  name: string
  idcard: string
  mobile: string
  /** Course ids. */
  cart: number[]
}

/**
 * Kept apart from the table because the panel shows the number too.
 */
export const firstStudent = { name: '沈木兮', idcard: '532901199203150026' }
/** Always logs the first student in, for the page samples. */
export const sampleToken = 'student-sample'

/**
 * The cart's course 3 is the one in the sample of a priced cart.
 */
export const students = table<Student>('students', () => [{ id: 1, ...firstStudent, mobile: '13800000001', cart: [3] }])

/**
 * Keys run from 1 to 5, and registration accepts only these.
 */
const relations = ['配偶', '子女', '父母', '兄弟姐妹', '朋友'].map((value, index) => ({ key: index + 1, value }))

/** A wrong token is an ordinary refusal: a 401 would open the app's login, which doesn't help a student. */
export const studentOf = (token: string) => students.get(token === sampleToken ? 1 : findKey(token, 'student').ref)!

export const studentActions = {
  'interest_classes/home': () => ({ urgent_relation: relations }),
  'interest_classes/login': ({ name, idcard }) => {
    // Numbers are stored in capitals, so a final "x" typed small still matches. The name must
    // match exactly.
    const student =
      students.find(row => row.name === name && row.idcard === idcard.toUpperCase()) ?? refuse('姓名或身份证号不正确')
    return { ics_token: issueKey('student', student.id) }
  },
  'interest_classes/register': ({ name, mobile, mobile_code, urgent_mobile, urgent_relation, ...fields }) => {
    // Done before the checks, so the same number with a small "x" can't register twice.
    const idcard = fields.idcard.toUpperCase()
    if (!name.trim()) refuse('学员姓名不能为空')
    // Seventeen digits and a last place that is a digit or X; the check digit itself isn't
    // calculated.
    if (!/^\d{17}[\dX]$/.test(idcard)) refuse('身份证号格式不正确')
    if (students.find(row => row.idcard === idcard)) refuse('该学员已注册，请直接登录')
    if (!isMobile(urgent_mobile)) refuse('紧急联系人电话格式不正确')
    if (!relations.some(({ key }) => String(key) === urgent_relation)) refuse('请选择与本人关系')
    checkCode(mobile, 'common', mobile_code)
    students.add({ name, idcard, mobile, cart: [] })
    return null
  },
} satisfies Partial<Handlers>
