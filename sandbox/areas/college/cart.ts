/*
 * Takes a student's cart from choosing courses to paid enrolment. `genPay` freezes the cart as a
 * priced copy, `pay` checks that copy and opens a bill for it, and the `whenPaid` entry enrols the
 * student once the bill is paid. Obstacles are checked at each of these steps, because places can
 * run out in between.
 */
import { toCents } from '../../core/fields'
import type { Handlers } from '../../core/handlers'
import { openBill, whenPaid, yuan } from '../../core/money'
import { refuse } from '../../core/refuse'
import { sum } from '../../core/rows'
import { table } from '../../core/tables'
import { courseRecord, enrolments, findCourse, obstacle } from './courses'
import { studentOf, students, type Student } from './students'

/** A priced cart. Its id is the `pay_uk`. */
interface PricedCart {
  id: string
  student: number
  courses: number[]
  /**
   * In cents, like the tuition it sums up.
   */
  amount: number
  isPaid?: boolean
}
/**
 * Matches the first student's seeded cart: course 3 costs 380 yuan, which is 38000 cents.
 */
export const sampleQuote: PricedCart = { id: 'cart-sample', student: 1, courses: [3], amount: 38000 }
/**
 * The row is a copy, so marking it paid leaves the exported sample as it is.
 */
const pricedCarts = table<PricedCart>('priced course carts', () => [{ ...sampleQuote }])

const totalOf = (ids: number[]) => sum(ids, id => findCourse(id).tuition)
/**
 * Refuses with the first obstacle in the order of the ids. An empty list passes, so `genPay` tests
 * for that itself.
 */
function checkOpen(student: Student, ids: number[]) {
  const problem = ids.map(id => obstacle(student, findCourse(id))).find(Boolean)
  if (problem) refuse(problem)
}

export const cartActions = {
  'interest_classes/cartIndex': ({ ics_token }) => {
    const { cart } = studentOf(ics_token)
    const data = cart.map(id => ({ course: courseRecord(findCourse(id)) }))
    return { data, total_amount: yuan(totalOf(cart)), total_count: cart.length }
  },
  'interest_classes/cartAdd': ({ ics_token, course_id }) => {
    const student = studentOf(ics_token)
    // The request's id is text, so the numeric one from the found course is kept: `includes` would
    // not match the two.
    const { id } = findCourse(course_id)
    if (student.cart.includes(id)) refuse('该课程已在购物车中')
    checkOpen(student, [id])
    student.cart.push(id)
    return null
  },
  'interest_classes/cartDel': ({ ics_token, course_id }) => {
    const student = studentOf(ics_token)
    // Removing a course that isn't in the cart changes nothing and is no error.
    student.cart = student.cart.filter(id => String(id) !== course_id)
    return null
  },
  'interest_classes/cartClear': ({ ics_token }) => {
    studentOf(ics_token).cart = []
    return null
  },

  'interest_classes/genPay': ({ ics_token }) => {
    const student = studentOf(ics_token)
    // `cartAdd` pushes into the student's array, so without a copy a later choice would slip into
    // the priced cart.
    const courses = [...student.cart]
    if (!courses.length) refuse('请先选择课程')
    checkOpen(student, courses)
    const { id, amount } = pricedCarts.add({
      id: crypto.randomUUID(),
      student: student.id,
      courses,
      amount: totalOf(courses),
    })
    return { pay_amount: yuan(amount), pay_uk: id }
  },
  'interest_classes/pay': ({ ics_token, pay_uk, pay_amount, pay_type }) => {
    const student = studentOf(ics_token)
    const priced =
      pricedCarts.find(row => row.id === pay_uk && row.student === student.id) ?? refuse('订单已失效，请重新提交')
    if (priced.isPaid) refuse('该订单已支付')
    // The amount comes back from the client as yuan and has to equal the stored price, which is
    // also the one billed.
    if (toCents(pay_amount) !== priced.amount) refuse('支付金额有误')
    if (!['wechat', 'alipay'].includes(pay_type)) refuse('不支持该支付方式')
    checkOpen(student, priced.courses)
    return openBill(undefined, priced.amount, 'courses', priced.id, pay_type)
  },
} satisfies Partial<Handlers>

// Uses the same key that `pay` hands to `openBill`, and receives the priced cart's id.
whenPaid.courses = id => {
  const priced = pricedCarts.get(id)!
  const student = students.get(priced.student)!
  // Runs before the first change, so a refusal leaves places, enrolments and cart untouched. It
  // also stops a second priced cart with a course the student has joined since.
  checkOpen(student, priced.courses)
  priced.isPaid = true
  for (const course of priced.courses) {
    findCourse(course).freePlaces--
    enrolments.add({ student: student.id, course })
  }
  // Courses put in the cart after pricing stay there.
  student.cart = student.cart.filter(course => !priced.courses.includes(course))
}
