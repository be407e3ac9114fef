/*
 * Joins the student and cart handlers with those that browse campuses, categories and courses.
 * Each handler here first resolves the student's token, then builds its rows from the shared
 * tables.
 */
import { pageOf, type Handlers } from '../../core/handlers'
import { picture } from '../../core/people'
import { campusPicture } from './art'
import { cartActions } from './cart'
import { campuses, categories, courseRecord, courses, enrolments, findCourse, isEnrolled, statusOf } from './courses'
import { studentActions, studentOf } from './students'

export const college = {
  ...studentActions,
  ...cartActions,

  'interest_classes/areaIndex': ({ ics_token, page }, { origin }) => {
    // The result isn't needed: the call is there to refuse a wrong token.
    studentOf(ics_token)
    const rows = campuses.map(({ id, name }) => ({ id, name, thumb: picture(campusPicture(id), origin) }))
    return pageOf(rows, page)
  },
  'interest_classes/cateIndex': ({ ics_token }) => {
    studentOf(ics_token)
    return { data: categories }
  },
  'interest_classes/courseIndex': ({ ics_token, page, keyword, area_id, cate_id }) => {
    const student = studentOf(ics_token)
    // The campus must match, while an empty category or keyword lets everything through. Courses
    // carry a subcategory's id, such as 11, so that is what the category is compared with. Courses
    // that are over are left out.
    const rows = courses
      .filter(({ campus, category }) => String(campus) === area_id && (!cate_id || String(category) === cate_id))
      .filter(course => statusOf(course) !== 3 && (course.name + course.teacher).includes(keyword.trim()))
      .map(course => {
        const is_buy = Number(isEnrolled(student, course))
        const is_cart = Number(student.cart.includes(course.id))
        const is_full = Number(course.freePlaces < 1)
        // The order matters: a full course that is in the cart still offers its removal, and an
        // enrolment outranks both.
        const btn_name = is_buy ? '已报名' : is_cart ? '取消选课' : is_full ? '名额已满' : '选课'
        return { ...courseRecord(course), is_buy, is_cart, is_full, btn_name }
      })
    return pageOf(rows, page)
  },
  'interest_classes/selfCourseIndex': ({ ics_token, page }) => {
    const { id } = studentOf(ics_token)
    // Courses that are over stay in this list, unlike in the one to choose from.
    const own = enrolments.filter(row => row.student === id).map(row => findCourse(row.course))
    const rows = own.toReversed().map(course => ({
      course: { ...courseRecord(course), area_address: campuses.find(campus => campus.id === course.campus)!.address },
      status: statusOf(course),
    }))
    return pageOf(rows, page)
  },
} satisfies Partial<Handlers>
