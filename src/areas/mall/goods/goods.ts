import { computed, reactive, ref } from 'vue'
import { keepCurrent } from '@/common/data/current'
import { joinRetries } from '@/common/data/retries'
import { request, Unanswered } from '@/config/request'
import { session } from '@/config/session'
import { loading } from '@/kit/dialogs'
import { onShow, usePage } from '@/kit/pages'
import { quietly } from '@/kit/quiet'
import { slideEnd } from '@/kit/slide'
import { networkErrorText } from '@/kit/unanswered'
import type { GoodsRecord } from './api'
import type { GoodsPreview, GoodsVariant } from './variant'

export type GoodsState = ReturnType<typeof useGoods>

/** A page's goods: first a preview from the tapped list row, then the full record. Read again after a login. */
export function useGoods(variant: GoodsVariant) {
  const { query, data: row } = usePage()
  const record = ref<GoodsRecord>()
  /** The load error, and whether a retry may help. */
  const fault = ref<{ text: string; again: boolean }>()
  const preview: GoodsPreview | undefined = row ? variant.preview?.(row) : undefined
  const isScanToPay = !!variant.scanToPay && query.source === 'scan_pay'
  /** The token that the record was read with. */
  let reader: string | undefined
  let asked = 0

  const fail = (text: string, again: boolean) => {
    if (!record.value) fault.value = { text, again }
  }

  const read = () =>
    request(
      'goods/detail',
      { id: query.id ?? '', source: variant.source, live_user_id: variant.anchor && (query[variant.anchor] ?? '') },
      { method: 'GET', isReturn: 1 },
    )

  async function load() {
    const mine = ++asked
    const { user } = session
    const done = isScanToPay ? loading() : undefined
    const isRetry = !!fault.value
    fault.value = undefined
    if (isRetry) retryOthers()
    try {
      const { code, msg, data } = await read()
      await slideEnd()
      if (mine !== asked) return
      if (code === 200 && data?.goods) {
        record.value = data
        reader = session.user?.id === user?.id ? session.token : undefined
      } else fail(msg || '商品不存在', false)
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
      if (mine === asked) fail(networkErrorText, true)
    } finally {
      done?.()
    }
  }
  /** Reads again without a sign of it: a stock that the checkout has refused would be offered again and again. */
  async function refresh() {
    if (!record.value) return
    const mine = ++asked
    const before = JSON.stringify(record.value)
    const { code, data } = await quietly(read)
    await slideEnd()
    // A favourite that was set meanwhile is newer.
    if (mine !== asked || JSON.stringify(record.value) !== before) return
    if (code === 200 && data?.goods && JSON.stringify(data) !== before) record.value = data
  }
  // A scanned code would buy once more.
  keepCurrent({ refresh, reads: () => asked }, { once: isScanToPay })
  const retryOthers = joinRetries(() => fault.value?.again && load())
  onShow(() => {
    if (reader !== session.token) void load()
  })

  return reactive({
    query,
    isScanToPay,
    record,
    goods: computed(() => record.value?.goods ?? preview),
    fault,
    read,
    load,
    /** Whether the user is logged in. Prefers the host's flag, since the stored login may have expired. */
    knowsUser: () => !!(reader === session.token ? record.value?.goods.is_login : session.user),
  })
}
