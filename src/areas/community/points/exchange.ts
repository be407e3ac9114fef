/*
 * Lets the user pick a tier and exchange points for it. The home record gives both the balance and
 * the tiers; `tier` is derived from them and from the applied choice, and `submit` sends that
 * tier's points. After a reread the tier asked for is compared with the one now standing, and the
 * wheel opens if they differ.
 */
import { computed } from 'vue'
import { meansSame } from '@/common/data/edits'
import { useFilter } from '@/common/data/filter'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { useFinish, useLeave } from '@/common/navigation/leave'
import { accepted, request } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { recordWith } from '@/kit/shape'
import type { Numeric } from '../api'

/** Exchanges the community's points for one of the host's tiers. */
export function useExchange() {
  const page = usePage()
  const { leave, leaveAgain } = useLeave('pages/rereda/integralConvertRecord')
  const finish = useFinish()

  const home = useRecord(() => request('social_group/integralHome'), { once: true, shape: recordWith() })
  const tiers = computed(() => home.data?.exchange_setting?.exchange_list ?? [])
  /** A tier is known by its points. */
  const choice = useFilter({ integral: '' as Numeric })
  // Falls back to the first tier when nothing is chosen or the chosen one is gone; undefined only
  // when there are no tiers.
  const tier = computed(
    () => tiers.value.find(({ integral }) => integral === choice.applied.integral) ?? tiers.value[0],
  )

  function openWheel() {
    if (!tier.value) return
    // The first tier may be shown without having been chosen, so it is made the choice before the
    // wheel opens on it.
    choice.apply({ integral: tier.value.integral })
    choice.open()
  }

  let asked: typeof tier.value
  const { submit, busy } = useSubmit(
    async () => {
      // Remembered for `onReread`, because `tier` may point to another entry by then.
      asked = tier.value!
      const { integral } = asked
      // Compared as numbers: as texts, "900" wouldn't count as less than "1000" and the check
      // would pass.
      if (Number(home.data!.sg_integral) < Number(integral)) return toast('积分不足')
      const sending = request('social_group/exchangeStore', { integral }, { movesMoney: true })
      await accepted(sending.finally(loading()))
      toast('提交兑换申请成功')
      return finish(500, () => leave('pages/rereda/integralConvertRecord'))
    },
    {
      once: true,
      reread: home,
      // Another tier stands in the place of one that is gone: the next tap must not exchange it unseen.
      onReread: () => meansSame(asked, tier.value) || openWheel(),
      onLost: () => page.open('pages/rereda/integralConvertRecord'),
    },
  )
  return { home, tiers, tier, choice, openWheel, submit: () => (leaveAgain.value ?? submit)(), busy }
}
