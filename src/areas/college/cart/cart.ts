import { computed, reactive, shallowReactive } from 'vue'
import { useRecord } from '@/common/data/record'
import type { Rereadable } from '@/common/data/reread'
import { useRowSubmit } from '@/common/data/rowSubmit'
import { useOpening, useSubmit } from '@/common/data/submit'
import { useNotice } from '@/common/navigation/notice'
import { accepted, Unanswered, type Id } from '@/config/request'
import { loading, modal } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import type { Course } from '../api'
import type { School } from '../school'

type Place = 'list' | 'sheet'
export type Cart = ReturnType<typeof useCart>

/** How a page keeps its courses in step with the cart. */
interface CartListeners {
  onAdded: (course: Course) => unknown
  onRemoved: (course: Course, from: Place) => unknown
  /** After the cart was emptied, and after a change that got no answer. */
  reloadCourses: () => unknown
  /** The host didn't price the cart, and the user has read why. */
  onNotPriced: () => unknown
}

interface Change {
  /** The course's; "all" for emptying. */
  id: Id
  send: School['clearCart']
  onDone: () => unknown
}

/** The student's cart. It lives at the host, which also adds it up, so every change is followed by a reading. */
export function useCart(school: School, { onAdded, onRemoved, reloadCourses, onNotPriced }: CartListeners) {
  const page = usePage()
  const notice = useNotice()
  const contents = useRecord(school.cart, { immediate: false })
  const count = computed(() => contents.data?.total_count || 0)

  /** The rows alone, so that the user is told if they have moved after a lost answer. */
  const lines: Rereadable = {
    get data() {
      return contents.data?.data
    },
    load: contents.load,
    refresh: contents.refresh,
  }
  const sendChange = useRowSubmit(
    async ({ send, onDone }: Change) => {
      await accepted(send())
      onDone()
      void contents.load()
    },
    () => lines,
    { onLost: reloadCourses },
  )
  /** The changes on their way. */
  const changes = shallowReactive(new Map<Change['id'], Promise<unknown>>())
  function change(wanted: Change) {
    if (changes.has(wanted.id)) return
    const sending = sendChange(wanted).finally(() => changes.delete(wanted.id))
    changes.set(wanted.id, sending)
  }

  const add = (course: Course) =>
    change({ id: course.id, send: () => school.addToCart(course.id), onDone: () => onAdded(course) })
  const remove = (course: Course, from: Place) =>
    change({ id: course.id, send: () => school.removeFromCart(course.id), onDone: () => onRemoved(course, from) })
  const { submit: clear } = useSubmit(async () => {
    if (count.value && (await modal({ title: '提示', content: '是否确认请空购物车' })))
      change({ id: 'all', send: school.clearCart, onDone: reloadCourses })
  })

  /** Prices the cart as it is once the changes on their way have ended. */
  async function price() {
    await Promise.allSettled(changes.values())
    try {
      return await school.priceCart()
    } catch (error) {
      if (error instanceof Unanswered && error.why === 'failed') return undefined
      throw error
    }
  }
  const { submit: checkOut } = useOpening(async () => {
    const reply = await price().finally(loading())
    if (reply?.code === 200) return page.open('pages/college/pay', { a: reply.data.pay_amount, u: reply.data.pay_uk })
    await notice({ title: '提示', content: reply?.msg || '支付失败' })
    void contents.load()
    onNotPriced()
  })

  return reactive({
    courses: computed(() => contents.data?.data?.map(row => row.course) ?? []),
    amount: computed(() => contents.data?.total_amount ?? 0),
    count,
    load: contents.load,
    isChanging: (course: Course) => changes.has(course.id),
    add,
    remove,
    clear,
    checkOut,
  })
}
