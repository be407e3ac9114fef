import { computed, reactive, shallowReactive } from 'vue'
import { useRecord } from '@/common/data/record'
import { requireCode } from '@/common/data/reply'
import { trackOutdated } from '@/common/data/reread'
import { useSubmit } from '@/common/data/submit'
import { useNotice } from '@/common/navigation/notice'
import { Unanswered } from '@/config/request'
import { loading, modal, toast } from '@/kit/dialogs'
import { isLateTap } from '@/kit/doubleTap'
import { usePage } from '@/kit/pages'
import { networkErrorText } from '@/kit/unanswered'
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

/** The student's cart. It lives at the host, which also adds it up, so every change is followed by a reading. */
export function useCart(school: School, { onAdded, onRemoved, reloadCourses, onNotPriced }: CartListeners) {
  const page = usePage()
  const notice = useNotice()
  const contents = useRecord(school.cart, { once: true, immediate: false })
  const count = computed(() => contents.data?.total_count || 0)

  /** The changes on their way, by course id; "all" for emptying. */
  const changes = shallowReactive(new Map<string, Promise<void>>())

  const shown = trackOutdated({
    get data() {
      return contents.data?.data
    },
    load: contents.load,
  })
  async function sendChange(send: School['clearCart'], onDone: () => unknown) {
    shown.begin()
    try {
      const { code, msg } = requireCode(await send())
      if (code !== 200) return toast(msg)
      onDone()
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
      if (error.why !== 'failed') return
      toast(networkErrorText)
      reloadCourses()
      return shown.recover()
    }
    void contents.load()
  }
  let endedAt = -Infinity
  function change(subject: string, send: School['clearCart'], onDone: () => unknown) {
    // A tap just after the end of a change would undo it, or remove the course that has moved up.
    if (changes.has(subject) || isLateTap(endedAt)) return
    const sending = sendChange(send, onDone).finally(() => {
      changes.delete(subject)
      endedAt = performance.now()
    })
    changes.set(subject, sending)
  }

  const add = (course: Course) =>
    change(
      String(course.id),
      () => school.addToCart(course.id),
      () => onAdded(course),
    )
  const remove = (course: Course, from: Place) =>
    change(
      String(course.id),
      () => school.removeFromCart(course.id),
      () => onRemoved(course, from),
    )
  const { submit: clear } = useSubmit(async () => {
    if (count.value && (await modal({ title: '提示', content: '是否确认请空购物车' })))
      change('all', school.clearCart, reloadCourses)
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
  const { submit: checkOut } = useSubmit(async () => {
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
    isChanging: (course: Course) => changes.has(String(course.id)),
    add,
    remove,
    clear,
    checkOut,
  })
}
