import { createEventHook, useIntervalFn } from '@vueuse/core'
import { ref, shallowRef } from 'vue'
import { useDelay } from '@/common/app/timers'
import type { GiftLine } from './protocol'

/** The banner: one sender's gifts form a streak whose number grows, while other senders wait their turn. */
export function useGiftStreak() {
  const giftAllData = new Map<string, GiftLine[]>()
  const giftData = shallowRef<GiftLine>()
  const giftNum = ref(0)
  const delay = useDelay()

  const poll = useIntervalFn(() => {
    if (!giftAllData.size) return
    poll.pause()
    delay(500, step)
  }, 2000)

  function step() {
    const [account, queue] = giftAllData.entries().next().value!
    const gift = queue.shift()!
    giftData.value = gift
    giftNum.value += gift.count
    if (queue.length) return delay(500, step)
    giftAllData.delete(account)
    delay(3000, () => {
      giftData.value = undefined
      giftNum.value = 0
      poll.resume()
    })
  }

  function add(gift: GiftLine) {
    const queue = giftAllData.get(gift.account)
    if (queue) queue.push(gift)
    else giftAllData.set(gift.account, [gift])
  }
  return { giftData, giftNum, add }
}

type Effect = 'balloons' | 'kissPop' | 'coffeePop'
const effects = new Map<string, Effect>([
  ['送出气球', 'balloons'],
  ['送出么么哒', 'kissPop'],
  ['送出下午茶', 'coffeePop'],
])
/** When, in ms, which of the three launchers release a balloon. */
const balloonSchedule: [ms: number, launchers: number[]][] = [
  [0, [0]],
  [300, [0, 1]],
  [1000, [1, 2]],
  [1300, [2]],
]

/** The full-screen effects of three gifts, one at a time. They wait while `isVisible` is false. */
export function useGiftEffects(isVisible: () => boolean) {
  const balloonList: Effect[] = []
  const picture = ref<Exclude<Effect, 'balloons'>>()
  const balloon = createEventHook<number>()
  const delay = useDelay()

  useIntervalFn(() => {
    const effect = isVisible() && balloonList.shift()
    if (!effect) return
    if (effect === 'balloons') {
      for (const [ms, launchers] of balloonSchedule) for (const at of launchers) delay(ms, () => balloon.trigger(at))
      return
    }
    picture.value = effect
    delay(4000, () => (picture.value = undefined))
  }, 4500)

  function add({ giftName }: GiftLine) {
    const effect = effects.get(giftName)
    if (effect) balloonList.push(effect)
  }
  return { picture, onBalloon: balloon.on, add }
}
