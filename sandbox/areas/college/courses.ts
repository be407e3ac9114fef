/*
 * Holds the campuses, categories, courses and enrolments of the college and the rules that depend
 * on them: who can join, whether a course is running and how it is presented. Money is kept in
 * cents and times in milliseconds, and both become text only in `courseRecord`. Start dates are
 * relative to the moment of seeding, so the seeds cover courses to come, running and over.
 */
import type { Category, Course as CourseRecord } from '@/areas/college/api'
import { yuan } from '../../core/money'
import { refuse } from '../../core/refuse'
import { table } from '../../core/tables'
import { dateOf, day } from '../../core/time'
import type { Student } from './students'

export const campuses = [
  { id: 1, name: '大理古城校区', address: '大理市人民路 128 号澄岫学堂', face: 'school' },
  { id: 2, name: '洱海月湿地校区', address: '大理市滨海大道 56 号文化中心二层', face: 'sailboat' },
  { id: 3, name: '昆明翠湖校区（筹备中）', address: '昆明市翠湖南路 6 号', face: 'building-construction' },
]

/**
 * A child's id is the parent's id followed by its position: parent 1 gives 11, 12 and 13. The
 * seeds refer to these numbers.
 */
const childrenOf = (parent: number, ...names: string[]) =>
  names.map((name, index) => ({ id: parent * 10 + index + 1, name }))
export const categories: Category[] = [
  { id: 1, name: '书画', children: childrenOf(1, '书法', '国画', '篆刻') },
  { id: 2, name: '音乐', children: childrenOf(2, '声乐', '器乐') },
  { id: 3, name: '运动', children: childrenOf(3, '太极', '舞蹈') },
  { id: 4, name: '生活', children: childrenOf(4, '茶艺', '摄影') },
  { id: 5, name: '外语', children: [] },
  { id: 6, name: '讲座' },
]

export interface Course {
  id: number
  campus: number
  category: number
  name: string
  teacher: string
  /** In cents. */
  tuition: number
  /**
   * Milliseconds since the epoch, the time of the first lesson's day.
   */
  startsAt: number
  /** 0: a single lesson. */
  weeks: number
  /**
   * Goes down by one with each paid enrolment; below 1 the course counts as full.
   */
  freePlaces: number
}

/**
 * The tuition here is in yuan, unlike in `Course`. The last part overrides the defaults given to
 * each course.
 */
type Seed = [category: number, name: string, teacher: string, tuition: number, more?: Partial<Course>]
const seeds = (): Seed[] => [
  [11, '楷书入门班', '杨砚秋', 360],
  [11, '行书提高班', '杨砚秋', 420],
  [11, '隶书临摹班', '段墨', 380],
  [11, '小楷抄经体验课', '段墨', 59.9, { weeks: 0 }],
  [11, '草书研习班', '赵怀之', 480, { freePlaces: 0 }],
  [11, '硬笔书法班', '李春和', 260, { freePlaces: 1 }],
  ...['篆书基础', '魏碑临摹', '颜体专修', '欧体专修', '春联书写', '书法创作'].map((name, index): Seed => [
    11,
    `${name}班`,
    index % 2 ? '赵怀之' : '李春和',
    300 + index * 20,
  ]),
  [12, '写意花鸟班', '苏晓棠', 450, { startsAt: Date.now() - 21 * day }],
  [12, '山水画入门班', '苏晓棠', 450],
  [21, '合唱基础班', '董云舒', 280, { startsAt: Date.now() - 200 * day }],
  [22, '葫芦丝入门班', '岩温', 320],
  [22, '古筝体验课', '何清', 88, { weeks: 0 }],
  [31, '二十四式太极拳班', '张守一', 240],
  [32, '民族舞基础班', '段青青', 300],
  [41, '白族三道茶体验课', '阿岚', 68, { weeks: 0 }],
  [42, '手机摄影班', '杨一帆', 299],
  [11, '楷书周末班', '李春和', 340, { campus: 2 }],
  [31, '八段锦晨练班', '张守一', 180, { campus: 2 }],
]

/**
 * Ids follow the order of the seeds, and the enrolments and the sample cart name courses by id, so
 * a new seed belongs at the end. Rounding removes what floating-point multiplication may leave
 * behind the whole cents.
 */
export const courses = table<Course>('courses', () =>
  seeds().map(([category, name, teacher, tuition, more], index) => ({
    id: index + 1,
    campus: 1,
    category,
    name,
    teacher,
    tuition: Math.round(tuition * 100),
    startsAt: Date.now() + (10 + index) * day,
    weeks: 16,
    freePlaces: 20,
    ...more,
  })),
)

/**
 * One course for each status at seeding: 15 began 200 days ago and is over, 13 began 21 days ago
 * and is running, and 2 is still to begin.
 */
export const enrolments = table<{ id: number; student: number; course: number }>('enrolments', () =>
  [15, 13, 2].map((course, index) => ({ id: index + 1, student: 1, course })),
)
export const isEnrolled = (student: Student, course: Course) =>
  !!enrolments.find(row => row.student === student.id && row.course === course.id)

/** Why the student can't join the course; undefined if he can. */
export function obstacle(student: Student, course: Course) {
  // Tested before the places, so somebody already enrolled in a full course is told that he is in.
  if (isEnrolled(student, course)) return `您已报名“${course.name}”`
  if (course.freePlaces < 1) return `“${course.name}”名额已满`
}
export const findCourse = (id: string | number) => courses.get(id) ?? refuse('课程不存在')

/**
 * Counts to the last weekly lesson: 16 weeks end 15 * 7 = 105 days after the start. With 0 weeks
 * the maximum keeps the end at the start instead of a week before it, so a single lesson goes from
 * status 1 straight to 3.
 */
const endOf = ({ startsAt, weeks }: Course) => startsAt + Math.max(0, weeks - 1) * 7 * day
/** 1: still to begin, 2: running, 3: over. */
export const statusOf = (course: Course) => (Date.now() < course.startsAt ? 1 : Date.now() < endOf(course) ? 2 : 3)

export function courseRecord(course: Course): CourseRecord {
  const { id, name, teacher, startsAt, weeks } = course
  // The empty defaults only satisfy the type checker, as the array has two entries.
  const [start_date = '', end_date = ''] = [startsAt, endOf(course)].map(at => dateOf(at))
  // JavaScript reads a date-only ISO string as midnight UTC, so the weekday must be asked for in
  // UTC too. Day 0 is Sunday, the first character.
  const week_text = `每周${'日一二三四五六'[new Date(start_date).getUTCDay()]}`
  // Lesson times aren't stored: odd ids get the morning, even ids the afternoon.
  const [start_time, end_time] = id % 2 ? ['09:00', '10:30'] : ['14:30', '16:00']
  return {
    id,
    name,
    teacher,
    tuition: yuan(course.tuition),
    time_type: weeks ? 1 : 2,
    time_info: { start_date, end_date, week_text, start_time, end_time },
    time_info_text: `${weeks ? `${start_date}起 ${week_text}` : start_date} ${start_time}-${end_time}`,
  }
}
