/*
 * Runs the lucky wheel's page: it loads the activity, spins the disc to the prize that the host
 * names and then opens the delivery form for it. A tap goes through `playReward` to the draw,
 * which asks the host, turns the wheel and shows the win. The record, the draw and the form depend
 * on each other: a win reloads the record, and a refused record closes the page only when neither
 * a draw nor the form is under way.
 */
import { computed } from 'vue'
import { until } from '@vueuse/core'
import { useDelay, useWait } from '@/common/app/timers'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { useNotice } from '@/common/navigation/notice'
import { request } from '@/config/request'
import { session } from '@/config/session'
import { loading, modal, toast } from '@/kit/dialogs'
import { onShow, usePage } from '@/kit/pages'
import { listOf, recordWith } from '@/kit/shape'
import { useDraw } from '../draw/draw'
import { useWheel } from '../draw/wheel'
import { useDelivery } from './delivery'

const shape = recordWith({ lottery: recordWith(), gift_list: listOf(recordWith()) })

/**
 * The running draw activity. A guest is asked to log in; where the host has none, the page says so and closes, but not
 * before the user has given the address of what he is winning just now.
 */
function useActivity(isWinning: () => boolean) {
  const page = usePage()
  const notice = useNotice()
  const delay = useDelay()

  const { submit: turnAway } = useSubmit(async (content: string) => {
    // Waits for the draw and the form to end, since closing at once would take away the form in
    // which a won prize gets its address.
    await until(isWinning).toBe(false)
    await notice({ title: '提示', content })
    await page.close()
  })
  const activity = useRecord(
    async () => {
      const reply = await request('lottery/info')
      // Not awaited: `show` awaits this load during a draw, while `turnAway` waits for that draw
      // to end, so each would hold up the other.
      if (reply.code !== 200) void turnAway(reply.msg)
      return reply
    },
    { once: true, immediate: false, silent: true, shape },
  )

  const { submit: askToLogIn } = useSubmit(async () => {
    if (await modal({ title: '提示', content: '请先登录' })) await page.open('pages/login/login')
    else await page.close()
  })
  // The page may be hidden again within the 300 ms, so `page.shown` is checked when they are over.
  // This is also what starts the first load, as the record has `immediate: false`.
  onShow(() => delay(300, () => page.shown && (session.user ? activity.load() : askToLogIn())))
  return activity
}

export function useLuckyWheel() {
  const notice = useNotice()
  const wait = useWait()
  // Passed as a function because `isBusy` and `delivery` are declared further down; reading them
  // here directly would throw.
  const activity = useActivity((): boolean => isBusy.value || delivery.isOpen)
  const delivery = useDelivery(activity.load)
  const wheel = useWheel(6000)
  const sectors = computed(() =>
    (activity.data?.gift_list ?? []).map(prize => ({ id: prize.id, name: prize.prize_name, image: prize.prize_image })),
  )

  const { start, isBusy } = useDraw({
    record: activity,
    ask: () =>
      request('lottery/click', { lottery_id: activity.data!.lottery.id }, { movesMoney: true }).finally(loading()),
    move: ({ gift_id }) => wheel.turnTo(sectors.value, gift_id),
    async show({ log_id }) {
      await wait(500)
      // Brings the new row into `win_list` and the reduced `remain_count` before the form opens.
      await activity.load()
      // The user may be giving the address of an older prize just now.
      await until(() => delivery.isOpen).toBe(false)
      delivery.open(log_id)
    },
    onRefused: content => notice({ title: '提示', content }),
  })
  function playReward() {
    if (isBusy.value) return
    if (activity.data!.remain_count >= 1) void start()
    else toast('抽奖次数已用完')
  }
  return { activity, sectors, wheel, delivery, playReward, isBusy }
}
