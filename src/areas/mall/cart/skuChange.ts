import { computed, reactive, ref, shallowReactive, shallowRef } from 'vue'
import { toastIfLost } from '@/common/data/lost'
import { useSubmit } from '@/common/data/submit'
import { accepted, request } from '@/config/request'
import { toast } from '@/kit/dialogs'
import type { CartLine, CartSkuOptions } from './api'
import type { QuantitySaver } from './quantities'

export type SkuChange = ReturnType<typeof useSkuChange>
type Sheet = CartSkuOptions & { chosen: (string | number)[] }

interface Listeners {
  /** Gets the new lines of the changed line's shop. */
  onChanged: (line: CartLine, lines: CartLine[]) => void
  /** The change went unanswered, so the host may hold either SKU. */
  onLost: () => unknown
}

/** The sheet that changes a line's SKU. */
export function useSkuChange(saver: QuantitySaver, { onChanged, onLost }: Listeners) {
  const open = ref(false)
  const edited = shallowRef<CartLine>()
  /** A line keeps its sheet and the last choice in it, confirmed or not, until the cart is read again. */
  const sheets = shallowReactive(new WeakMap<CartLine, Sheet>())
  const sheet = computed(() => edited.value && sheets.get(edited.value))

  async function show(line: CartLine) {
    edited.value = line
    open.value = true
    if (sheets.has(line)) return
    try {
      const fields = { cart_id: line.id, goods_id: line.goods_id }
      const data = await accepted(request('cart/skuShow', fields, { isReturn: 1 }))
      if (data?.sku_info && !sheets.has(line))
        sheets.set(line, reactive({ ...data, chosen: String(data.sku_info.sku_value).split('|') }))
    } catch (error) {
      toastIfLost(error)
    }
  }

  const { submit: confirm, busy } = useSubmit(
    async () => {
      const line = edited.value!
      const sku = sheet.value!.chosen.join('|')
      try {
        const applyNewerQuantities = await saver.saveAll()
        const { code, msg, data } = await request(
          'cart/skuCartUpdate',
          { cart_id: line.id, goods_num: line.goods_num, sku, goods_id: line.goods_id, type: 2 },
          { isReturn: 1 },
        )
        if (code !== 200) return toast(msg || '修改失败')
        const lines = data?.[0]?.child ?? []
        applyNewerQuantities(lines)
        onChanged(line, lines)
      } finally {
        if (edited.value === line) open.value = false
      }
    },
    { onLost },
  )

  return reactive({ open, sheet, busy, show, confirm })
}
