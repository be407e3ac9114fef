import { computed, reactive } from 'vue'
import { useRecord } from '@/common/data/record'
import { request } from '@/config/request'
import { session } from '@/config/session'
import { loading } from '@/kit/dialogs'
import { onShow, usePage } from '@/kit/pages'
import { networkErrorText } from '@/kit/unanswered'
import type { GoodsRecord } from './api'
import type { GoodsPreview, GoodsVariant } from './variant'

export type GoodsState = ReturnType<typeof useGoods>

/** A page's goods: first a preview from the tapped list row, then the full record. Read again after a login. */
export function useGoods(variant: GoodsVariant) {
  const { query, data: row } = usePage()
  const preview: GoodsPreview | undefined = row ? variant.preview?.(row) : undefined
  const isScanToPay = !!variant.scanToPay && query.source === 'scan_pay'

  const read = () =>
    request(
      'goods/detail',
      { id: query.id ?? '', source: variant.source, live_user_id: variant.anchor && (query[variant.anchor] ?? '') },
      { method: 'GET', isReturn: 1 },
    )
  const detail = useRecord(
    async () => {
      const { user } = session
      const { code, msg, data } = await read()
      if (code !== 200 || !data?.goods) return { code: 0, msg: msg || '商品不存在', data: undefined }
      /** The token that the record was read with. */
      const reader = session.user?.id === user?.id ? session.token : undefined
      return { code, msg, data: { ...data, reader } }
    },
    // A return leaves the open sheet, the choice and the quantity as they are.
    { once: true, immediate: false, silent: true },
  )
  const load = () => detail.load().finally(isScanToPay ? loading() : undefined)
  onShow(() => {
    if (detail.data?.reader !== session.token) void load()
  })

  return reactive({
    query,
    isScanToPay,
    record: computed(() => detail.data),
    goods: computed(() => detail.data?.goods ?? preview),
    /** Why there are no goods, and whether a retry may help. */
    fault: computed(() =>
      detail.failed && !detail.data ? { text: detail.refusal || networkErrorText, again: !detail.refusal } : undefined,
    ),
    read,
    load,
    /** Shows a change that the host has accepted. */
    patch: (changes: Partial<GoodsRecord>) => void (detail.data = { ...detail.data!, ...changes }),
    /** Whether the user is logged in. Prefers the host's flag, since the stored login may have expired. */
    knowsUser: () => !!(detail.data?.reader === session.token ? detail.data?.goods.is_login : session.user),
  })
}
