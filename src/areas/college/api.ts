import type { Id, PageOf } from '@/config/request'

/** An amount in yuan, as a number or a text. */
type Numeric = string | number
type AsStudent = { ics_token: string }

declare module '@/config/request' {
  interface Api {
    'interest_classes/login': { send: { name: string; idcard: string }; reply: AsStudent }
    'interest_classes/home': { send: { ics_token: '' }; reply: { urgent_relation: Relation[] | null } }
    'interest_classes/register': { send: Registration & { urgent_relation: Id } }
    'interest_classes/areaIndex': { send: AsStudent & { page: number }; reply: PageOf<Campus> }
    'interest_classes/cateIndex': { send: AsStudent; reply: { data: Category[] | null } }
    'interest_classes/courseIndex': { send: AsStudent & CourseQuery; reply: PageOf<CourseOffer> }
    'interest_classes/cartIndex': { send: AsStudent; reply: CartContents }
    'interest_classes/cartAdd': { send: AsStudent & { course_id: Id } }
    'interest_classes/cartDel': { send: AsStudent & { course_id: Id } }
    'interest_classes/cartClear': { send: AsStudent }
    'interest_classes/genPay': { send: AsStudent; reply: Quote }
    /** The reply is the provider's order string. */
    'interest_classes/pay': { send: AsStudent & Quote & { pay_type: string; pay_source: 'app' }; reply: string }
    'interest_classes/selfCourseIndex': { send: AsStudent & { page: number }; reply: PageOf<Enrolment> }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    'pages/college/login': {}
    'pages/college/register': {}
    'pages/college/enter': {}
    'pages/college/notice': {}
    'pages/college/college': {}
    /** `id` is the campus's, in both. */
    'pages/college/class': { query: { id: Id } }
    'pages/college/search': { query: { id: Id } }
    /** The amount and the key of a `Quote`. */
    'pages/college/pay': { query: { a: Numeric; u: string } }
    'pages/college/record': {}
  }
}
declare module '@/kit/storage' {
  interface Stored {
    /** The student's login, which has nothing to do with the app's. */
    collegeToken: string
    /** The student's name. */
    collegeStudent: string
    classSearchHistory: string[]
  }
}

export interface Registration {
  name: string
  idcard: string
  mobile: string
  mobile_code: string
  /** The emergency contact. */
  urgent_name: string
  urgent_mobile: string
}
/** How the emergency contact is related to the student. `value` is the text. */
export interface Relation {
  key: Id
  value: string
}

export interface Campus {
  id: Id
  name: string
  thumb: string
}
export interface Category {
  id: Id
  name: string
  /** Only these hold courses. */
  children?: { id: Id; name: string }[] | null
}

export interface CourseQuery {
  page: number
  keyword: string
  area_id: Id
  cate_id?: Id
}
export interface Course {
  id: Id
  name: string
  teacher: string
  /** 1: every week between two dates; otherwise once, on `start_date`. */
  time_type: number
  time_info: Record<'start_date' | 'end_date' | 'week_text' | 'start_time' | 'end_time', string> | null
  time_info_text: string
  /** In yuan. */
  tuition: Numeric
}
export interface CourseOffer extends Course {
  /** 1: the student is enrolled. */
  is_buy: number
  is_cart: number
  is_full: number
  btn_name: string
}

export interface CartContents {
  data: { course: Course }[] | null
  total_amount: Numeric
  total_count: number
}
/** The priced cart. Its key pays once. */
export interface Quote {
  pay_amount: Numeric
  pay_uk: string
}

export interface Enrolment {
  course: Course & { area_address: string }
  /** 1 to 3 have a stamp. */
  status: number
}
