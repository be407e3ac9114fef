import { reactive, ref, shallowRef, watch } from 'vue'
import { imgUrl } from '@/common/pictures/address'
import { sendOnce } from '@/common/data/sendOnce'
import { useSubmit } from '@/common/data/submit'
import { toCents } from '@/common/money'
import { lostPaymentText } from '@/common/money/payment'
import { accepted, request, Unanswered } from '@/config/request'
import { session } from '@/config/session'
import { toast } from '@/kit/dialogs'
import type { Gift } from '../../api'
import { useBalances } from '../../room/balances'
import type { GiftLine } from '../../room/protocol'
import type { Room } from '../../room/room'

type PaidLine = Pick<GiftLine, 'giftName' | 'giftImage' | 'count'>

/** Impatient taps follow each other more quickly. */
const pauseMs = 1100

export type Giving = ReturnType<typeof useGiving>

/** What a viewer pays for in a room: gifts in coins, coins and rewards from the energy balance. */
export function useGiving(room: Room) {
  const { money, chengCoin, user_money_balance } = useBalances()
  void money.load()
  /** On a slow line the balance may still be unknown: then the host decides. */
  const canAfford = ({ price }: Gift, count = 1) => !money.data || toCents(price) * count <= toCents(chengCoin.value)
  const isShortFor = (gift: Gift, count = 1) => gift.wallet === 'cheng_coin' && !canAfford(gift, count)

  const isPanelOpen = ref(false)
  const selected = shallowRef<Gift>()
  const count = ref(1)
  watch(
    () => money.data,
    () => selected.value && !canAfford(selected.value) && (selected.value = undefined),
  )

  /** When the panel closed on a payment, or the last tap since that came without a pause. */
  let closedAt = -Infinity
  function openPanel() {
    // "送礼" lies where "赠送" was: whoever goes on tapping there would open the panel again and pay for another gift.
    const now = performance.now()
    if (now - closedAt < pauseMs) return void (closedAt = now)
    isPanelOpen.value = true
    void money.load()
  }

  function select(gift: Gift) {
    if (isShortFor(gift)) {
      selected.value = undefined
      return toast('澄币不足，请先充值')
    }
    selected.value = gift
    count.value = 1
  }

  /** What was paid for stays paid, whatever becomes of its line. */
  function announce(line: PaidLine) {
    const { id: userId, nickname, avatar } = session.user ?? {}
    void room.sendChatroomMsg('gift', { ...line, nickname, avatar, userId }, { isPaid: true })
  }

  /** Runs once the balance has changed after a payment without an answer. */
  let announceIfPaid: (() => void) | undefined
  watch(
    () => money.data,
    () => {
      announceIfPaid?.()
      announceIfPaid = undefined
    },
  )
  /** Pays for a line in the room. After a lost answer the line goes out if the balance has fallen by just this price. */
  async function payFor(
    line: PaidLine,
    { from, cents }: { from: 'cheng_coin' | 'balance'; cents: number },
    send: () => Promise<{ code: number; msg: string }>,
  ) {
    announceIfPaid = undefined
    const centsLeft = () => toCents(money.data?.[from] ?? 0)
    const before = centsLeft()
    try {
      const reply = await send()
      if (reply.code === 200) announce(line)
      return reply
    } catch (error) {
      if (error instanceof Unanswered && error.mayHaveActed)
        announceIfPaid = () => before - centsLeft() === cents && announce(line)
      throw error
    }
  }

  /** Also after a lost answer: the panel closes, so that the next tap doesn't buy the gift again. */
  function closeAndRecount() {
    isPanelOpen.value = false
    closedAt = performance.now()
    void money.load()
  }

  const payForGift = sendOnce(({ id: gift_id, name, image, price }: Gift, gift_count: number) =>
    payFor(
      { giftName: `送出${name}`, giftImage: imgUrl(image), count: gift_count },
      { from: 'cheng_coin', cents: toCents(price) * gift_count },
      () => request('live/sendGift', { live_id: room.liveId, gift_id, gift_count }, { movesMoney: true }),
    ),
  )
  const { submit: sendGift, busy } = useSubmit(
    async () => {
      const [gift, gift_count] = [selected.value, count.value]
      if (!gift) return toast('请先选择礼物')
      if (isShortFor(gift, gift_count)) return toast('澄币不足请先充值')
      await accepted(payForGift(gift, gift_count))
      closeAndRecount()
    },
    { lost: lostPaymentText(), onLost: closeAndRecount },
  )

  const buyCoins = (amount: string, pay_password: string) => request('live/chengCoinRecharge', { amount, pay_password })

  const reward = (amount: string, pay_password: string) =>
    payFor(
      { giftName: `打赏${amount}元红包`, giftImage: imgUrl('zozive_daz/static/live/redbag-2.png'), count: 1 },
      { from: 'balance', cents: toCents(amount) },
      () => request('live/giveRedbag', { live_id: room.liveId, amount, pay_password }, { movesMoney: true }),
    )

  return reactive({
    chengCoin,
    user_money_balance,
    getUserMoneyInfo: money.load,
    isPanelOpen,
    selected,
    count,
    busy,
    canAfford,
    openPanel,
    select,
    sendGift,
    buyCoins,
    reward,
  })
}
