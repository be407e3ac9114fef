import { request, type Id } from '@/config/request'
import { isText } from '@/kit/shape'
import { storage } from '@/kit/storage'
import type { CourseQuery, Quote } from './api'

export function logStudentIn(token: string, name: string) {
  storage.set('collegeToken', token)
  storage.set('collegeStudent', name)
}
export const logStudentOut = () => logStudentIn('', '')

export type School = ReturnType<typeof useSchool>

/** The school's calls, for the student who was logged in when the page opened. */
export function useSchool() {
  const student = { ics_token: storage.get('collegeToken', isText) ?? '' }
  return {
    campuses: (page: number) => request('interest_classes/areaIndex', { page, ...student }),
    categories: () => request('interest_classes/cateIndex', student),
    courses: (query: CourseQuery) => request('interest_classes/courseIndex', { ...query, ...student }),
    enrolments: (page: number) => request('interest_classes/selfCourseIndex', { page, ...student }),

    cart: () => request('interest_classes/cartIndex', student),
    addToCart: (course_id: Id) => request('interest_classes/cartAdd', { ...student, course_id }, { isReturn: 1 }),
    removeFromCart: (course_id: Id) => request('interest_classes/cartDel', { ...student, course_id }, { isReturn: 1 }),
    clearCart: () => request('interest_classes/cartClear', student),

    priceCart: () => request('interest_classes/genPay', student),
    pay: (quote: Quote, pay_type: string) =>
      request('interest_classes/pay', { ...student, ...quote, pay_type, pay_source: 'app' }),
  }
}
