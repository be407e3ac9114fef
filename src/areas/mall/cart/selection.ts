import { computed, reactive, shallowReactive, watch } from 'vue'
import type { CartLine, CartShop } from './api'

/** The ticks of the cart. A shop has a mark of its own: it can be set although its sold-out lines stay unticked. */
export function useSelection(shops: () => CartShop[], canTick: (line: CartLine) => boolean) {
  const lineIds = shallowReactive(new Set<number>())
  const markedShops = shallowReactive(new Set<CartShop>())
  const hasLine = (line: CartLine) => lineIds.has(line.id) && canTick(line)
  const hasShop = (shop: CartShop) => markedShops.has(shop)
  const all = computed(() => shops().length > 0 && shops().every(hasShop))

  const put = <T>(set: Set<T>, item: T, ticked: boolean) => (ticked ? set.add(item) : set.delete(item))
  function setShop(shop: CartShop, ticked: boolean) {
    put(markedShops, shop, ticked)
    for (const line of shop.child) put(lineIds, line.id, ticked && canTick(line))
  }
  function markFullShops() {
    for (const shop of shops()) put(markedShops, shop, shop.child.every(hasLine))
  }
  // Lines may have been ticked while the cart was being read again.
  watch(shops, markFullShops)

  return reactive({
    /** The ticked lines in display order. */
    lines: computed(() => shops().flatMap(shop => shop.child.filter(hasLine))),
    all,
    hasLine,
    hasShop,
    setShop,
    toggleLine(line: CartLine) {
      if (!canTick(line)) return
      put(lineIds, line.id, !hasLine(line))
      markFullShops()
    },
    toggleAll() {
      const ticked = !all.value
      for (const shop of shops()) setShop(shop, ticked)
    },
    clear() {
      lineIds.clear()
      markedShops.clear()
    },
  })
}
