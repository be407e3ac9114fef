import { computed, reactive, ref } from 'vue'
import { requireRegion } from '@/areas/order/address/requireRegion'
import { askQuantity } from '@/common/data/quantity'
import { useRecord } from '@/common/data/record'
import { useOpening, useSubmit } from '@/common/data/submit'
import { toCents, yuan } from '@/common/money'
import { request } from '@/config/request'
import { session } from '@/config/session'
import { toast } from '@/kit/dialogs'
import { listen, publish } from '@/kit/events'
import { onPullDown, onShow, usePage } from '@/kit/pages'
import { slideEnd } from '@/kit/slide'
import { storage } from '@/kit/storage'
import type { CartLine } from './api'
import { isSoldOut, linesOf, readCart } from './lines'
import { useQuantitySaver } from './quantities'
import { useSelection } from './selection'
import { useSkuChange } from './skuChange'

export type Cart = ReturnType<typeof useCart>

/** The cart page: its lines, their ticks and quantities, and what can be done with the ticked ones. */
export function useCart() {
  const page = usePage()
  const saver = useQuantitySaver()
  const record = useRecord(
    async () => {
      const applyNewerQuantities = await saver.saveAll()
      const reply = await request('cart/index', {}, { isReturn: 1 })
      if (reply.code !== 200) return reply
      await slideEnd() // until then the old lines are shown, and can still be changed
      const cart = readCart(reply.data)
      applyNewerQuantities(linesOf(cart.goods_list))
      return { ...reply, data: reactive(cart) }
    },
    { once: true, silent: true, immediate: false },
  )
  const shops = computed(() => (session.user && record.data?.goods_list) || [])
  const managing = ref(false)
  const canTick = (line: CartLine) => managing.value || !isSoldOut(line)
  const selection = useSelection(() => shops.value, canTick)
  const total = computed(() => {
    const price = record.data?.is_vip ? 'price' : 'no_price'
    return yuan(selection.lines.reduce((sum, line) => sum + toCents(line[price]) * line.goods_num, 0))
  })

  const skuChange = useSkuChange(saver, {
    onChanged({ id }, lines) {
      const shop = shops.value.find(({ child }) => child.some(line => line.id === id))
      if (!shop) return
      selection.setShop(shop, false)
      shop.child = lines
    },
    onLost: reload,
  })

  function reload() {
    // Before the reply, which may never come: lines that were just ordered must not be offered for checkout again.
    selection.clear()
    return record.load()
  }
  onShow(reload)
  listen('update_list', reload)
  onPullDown(() => {
    managing.value = skuChange.open = false
    return reload()
  })
  function manageToggle() {
    managing.value = !managing.value
    void reload()
  }

  /** By id: the cart may have been read again while the prompt was open. */
  function setQuantity(id: number, quantity: number) {
    const line = linesOf(shops.value).find(one => one.id === id)
    if (!line) return
    line.goods_num = quantity
    saver.queue(line)
  }
  async function typeQuantity(line: CartLine) {
    if (isSoldOut(line)) return
    const quantity = await askQuantity({ stock: line.stock, current: line.goods_num })
    if (quantity) setQuantity(line.id, quantity)
  }

  const { submit: remove } = useSubmit(
    async () => {
      const { code, msg } = await request('cart/delCart', { cart_ids: selection.lines.map(line => line.id).join() })
      if (code !== 200) return toast(msg || '操作失败')
      toast('操作成功')
      await reload()
    },
    { onLost: reload },
  )
  const { submit: addToFavourites } = useSubmit(async () => {
    if (!selection.lines.length) return
    const ids = selection.lines.map(line => line.goods_id)
    const { code, msg } = await request('goods/collectGoods', { goods_id: ids.join(), type: 1 })
    if (code !== 200) return toast(msg || '操作失败')
    for (const id of ids) publish('favouriteChanged', { id, isKept: true })
    toast('收藏成功')
  })
  const { submit: settlement } = useOpening(async () => {
    if (!record.data || !(await requireRegion(record.data.is_finalAddress)) || !selection.lines.length) return
    storage.set('orderGoodsArr', {
      source: 'mall',
      buy_type: 'cart',
      goods_arr: selection.lines.map(line => ({
        goods_id: line.goods_id,
        sku_id: line.goods_sku_id,
        count: line.goods_num,
      })),
    })
    await page.open('pages/order/confirmation_of_order')
  })

  return reactive({
    record,
    shops,
    managing,
    selection,
    total,
    skuChange,
    canTick,
    manageToggle,
    setQuantity,
    typeQuantity,
    remove,
    addToFavourites,
    settlement,
  })
}
