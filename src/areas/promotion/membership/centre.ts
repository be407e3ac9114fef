import { computed, ref } from 'vue'
import { toast } from '@/kit/dialogs'
import { onPullDown, openPage } from '@/kit/pages'
import { useGiftWheel } from './giftWheel'
import { giftStateOf, useMemberHome, wonGiftOf } from './home'

/** The member centre's path: draw a gift, buy the membership, claim the gift. */
export function useMemberCentre() {
  const home = useMemberHome()
  onPullDown(home.load)
  const draw = useGiftWheel(home)
  const gift = computed(() => wonGiftOf(home.data))
  const asksToDraw = ref(false)

  function openPurchase() {
    const { price, default_invitation_code } = home.data!.open_conf
    draw.showsWin = false
    void openPage('pages/template/member_center/openvip', {
      price,
      default_invitation_code: default_invitation_code ?? undefined,
    })
  }

  function claimGift() {
    const state = giftStateOf(home.data)
    // Another membership wouldn't bring a former member his gift again.
    if (state !== 'claimable')
      return toast(state === 'claimed' || home.data!.vip_info ? '您已经领取过了,不能重复领取' : '请先开通会员')
    draw.showsWin = false
    void openPage('pages/template/member_center/receive-award', { gift_log_id: home.data!.win_gift!.gift_log_id })
  }

  /** The button at the foot, if there is one. */
  const nextStep = computed(() => {
    if (!home.data) return undefined
    if (!home.data.vip_info)
      return { text: '开通会员', run: gift.value ? openPurchase : () => void (asksToDraw.value = true) }
    const state = giftStateOf(home.data)
    if (state === 'claimable') return { text: '去领取', run: claimGift }
    return state && { text: '已领取', run: () => toast('您已经领取过了哦') }
  })
  return { home, draw, gift, asksToDraw, nextStep, claimGift }
}
