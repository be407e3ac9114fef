import { reactive, ref, watch } from 'vue'
import { useHostToggle } from '@/common/data/toggle'
import { request } from '@/config/request'
import { requireLogin } from '@/config/session'
import type { GoodsState } from './goods'

/** Whether a page's goods are among the user's favourites. */
export function useFavourite(state: GoodsState) {
  // A change of `goods` would have the share code asked for again, as after a new reply.
  const isKept = ref(false)
  watch(
    () => state.record?.goods,
    goods => (isKept.value = !!goods?.is_collect),
  )
  const setKept = useHostToggle({
    event: 'favouriteChanged',
    id: () => state.record?.goods.goods_id,
    isKept: () => isKept.value,
    async read() {
      const { code, data } = await state.read()
      return code === 200 ? !!data?.goods?.is_collect : undefined
    },
    send: () => request('goods/collectGoods', { goods_id: state.record!.goods.goods_id }),
    onChange: isNowKept => (isKept.value = isNowKept),
  })
  async function toggle() {
    if (state.record && (await requireLogin(state.knowsUser()))) await setKept(!isKept.value)
  }
  return reactive({ isKept, toggle })
}
