import { ref, shallowRef } from 'vue'
import { usePagedList } from '@/common/data/list'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { accepted, request, Unanswered } from '@/config/request'
import { onPullDown } from '@/kit/pages'
import { recordWith } from '@/kit/shape'
import type { GroupGoods, GroupOutcome } from './api'

export const tabs = { 进行中: 'open', 发起拼团: 'offers', 我的拼团: 'own', 拼团记录: 'outcomes' } as const

/** The home of group buying: its head, the lists of its tabs, and what its popups show. */
export function useGroupHome(firstTab: 'open' | 'own') {
  const options = { immediate: false, pullDown: false }
  const lists = {
    open: usePagedList(page => request('goods_pin/pinIndex', { page }), options),
    offers: usePagedList(page => request('goods_pin/goodsIndex', { page }), options),
    own: usePagedList(page => request('goods_pin/myIndex', { page }), options),
    outcomes: usePagedList(page => request('goods_pin/recordIndex', { page }), options),
  }
  const navType = ref<keyof typeof lists>(firstTab)
  const reloadTab = () => lists[navType.value].reload()
  void reloadTab()
  const head = useRecord(() => request('goods_pin/home'), { shape: recordWith() })

  const refresh = () => Promise.all([head.load(), reloadTab()])
  onPullDown(refresh)

  const invitation = shallowRef<{ initId: number; goods: GroupGoods; isNew: boolean }>()
  const failure = shallowRef<GroupOutcome>()
  function inviteToast(initId: number, goods: GroupGoods, isNew = false) {
    invitation.value = { initId, goods, isNew }
  }

  function showOwnGroups() {
    failure.value = undefined
    navType.value = 'own'
    return reloadTab()
  }
  const { submit: startPin, busy: isStarting } = useSubmit(
    async (pin_id: number, goods: GroupGoods) => {
      const data = await accepted(request('goods_pin/pinStart', { pin_id }))
      if (!data?.pin_init_id) throw new Unanswered('failed') // started, but the group isn't named
      inviteToast(data.pin_init_id, goods, !data.is_init)
      void showOwnGroups()
    },
    { onLost: showOwnGroups },
  )

  return { head, lists, navType, reloadTab, invitation, failure, inviteToast, startPin, isStarting }
}
