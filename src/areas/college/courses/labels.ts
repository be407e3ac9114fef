import type { Course, CourseOffer } from '../api'

export function timeLines({ time_type, time_info: time }: Pick<Course, 'time_type' | 'time_info'>) {
  if (!time) return []
  const hours = `${time.start_time}-${time.end_time}`
  return time_type === 1
    ? [`${time.start_date}至${time.end_date}`, `${time.week_text} ${hours}`]
    : [`${time.start_date} ${hours}`]
}

/** A course's button. Without `action` it does nothing. */
export function buttonOf(course: CourseOffer): { label: string; action?: 'add' | 'remove' } {
  if (course.is_buy === 1) return { label: '已报名' }
  if (course.is_cart === 1) return { label: '取消', action: 'remove' }
  if (course.is_full === 1) return { label: '已满' }
  return { label: '选课', action: 'add' }
}
