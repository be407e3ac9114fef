/*
 * Draws the member's gift on a wheel. The gifts of `home` become sectors, pass through
 * `lotteryApi.list` and form the list that the disc turns on; a drawn gift goes through
 * `lotteryApi.lottery` to find its sector, and is then written back into `home`, where the rest of
 * the member centre reads it.
 */
import { reactive, ref, shallowRef, watch } from 'vue'
import { lotteryApi } from '@/common/app/lottery'
import { useNotice } from '@/common/navigation/notice'
import { request } from '@/config/request'
import { useDraw } from '../draw/draw'
import { useWheel, type Sector } from '../draw/wheel'
import type { MemberHome } from './api'
import type { MemberHomeRecord } from './home'

function sectorOf({ gift_id, title, image }: MemberHome['gift_arr'][number]): Sector {
  // Splitting by code points keeps a character such as an emoji from being cut in half. "ABCDEF"
  // becomes "ABCDE...", while "ABCDE" stays whole.
  const characters = Array.from(title)
  return { id: gift_id, name: characters.length > 5 ? `${characters.slice(0, 5).join('')}...` : title, image }
}

/** The draw of the member's gift. The gift enters `home` only when the disc has stopped. */
export function useGiftWheel(home: MemberHomeRecord) {
  const notice = useNotice()
  const wheel = useWheel(4500)
  const showsWin = ref(false)

  const awardsList = shallowRef<Sector[]>([])
  // Runs again whenever a load brings a new `gift_arr`; a missing one counts as an empty list.
  watch(
    () => home.data?.gift_arr,
    async (gifts = []) => (awardsList.value = (await lotteryApi.list(gifts.map(sectorOf))).awardsList),
  )

  const { start: playReward, isBusy: inLottery } = useDraw({
    record: home,
    ask: () => request('vip/giftPull', {}, { movesMoney: true }),
    async move(gift) {
      const { awards } = await lotteryApi.lottery(gift)
      // Without `awards` there is no sector to stop on, so the disc isn't turned.
      if (awards) await wheel.turnTo(awardsList.value, awards.gift_id)
    },
    show(gift) {
      home.data = { ...home.data!, win_gift: gift }
      showsWin.value = true
    },
    onRefused: content => notice({ title: '提示', content }),
  })
  return reactive({ wheel, awardsList, showsWin, playReward, inLottery })
}
