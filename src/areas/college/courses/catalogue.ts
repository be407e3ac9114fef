import { reactive, ref, watch } from 'vue'
import { onNews } from '@/common/data/current'
import { usePagedList, type ListReply } from '@/common/data/list'
import { useRecord } from '@/common/data/record'
import type { Id } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { onPullDown, onShow, usePage } from '@/kit/pages'
import { recordWith } from '@/kit/shape'
import type { Category, Course, CourseOffer } from '../api'
import { useCart } from '../cart/cart'
import { useSchool } from '../school'

const noCourses: ListReply<CourseOffer> = { code: 200, msg: '', data: [] }

/** One campus's courses by category, and the cart. Each reading of the categories returns to the first. */
export function useCatalogue(area_id: Id) {
  const school = useSchool()
  const categories = useRecord(school.categories, { once: true, immediate: false, shape: recordWith() })
  const categoryId = ref<Id>()
  const childId = ref<Id>()

  const courses = usePagedList<CourseOffer>(
    async page =>
      childId.value === undefined ? noCourses : school.courses({ page, keyword: '', area_id, cate_id: childId.value }),
    { once: true, of: childId, immediate: false, pullDown: false },
  )

  const page = usePage()
  // The host may book a payment late, and a paid course would still be offered. A return reads the courses anyway.
  onNews(() => page.shown && courses.refresh())

  function selectChild(id: Id | undefined) {
    if (id === childId.value) void courses.reload()
    else childId.value = id
  }
  function selectCategory(category: Category | undefined) {
    categoryId.value = category?.id
    selectChild(category?.children?.[0]?.id)
  }
  watch(
    () => categories.data,
    found => selectCategory(found?.data?.[0]),
  )

  function mark({ id }: Course, is_cart: 0 | 1) {
    const row = courses.rows.find(course => course.id === id)
    if (row) courses.patch(row, { is_cart })
  }
  const cart = useCart(school, {
    onAdded: course => mark(course, 1),
    onRemoved(course, from) {
      toast('移除课程成功')
      if (from === 'list') mark(course, 0)
      else void courses.reload()
    },
    reloadCourses: courses.reload,
    onNotPriced: categories.load,
  })

  const reload = () => Promise.all([categories.load(), cart.load()])
  onShow(reload)
  onPullDown(reload)

  /** Only until the first courses have come, or failed to. */
  const isLoading = ref(true)
  watch(
    () => categories.failed || courses.loaded > 0 || courses.state === 'failed',
    () => (isLoading.value = false),
    { once: true },
  )

  return reactive({ categories, categoryId, childId, courses, cart, isLoading, reload, selectCategory, selectChild })
}
