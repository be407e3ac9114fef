import { computed, ref, watch } from 'vue'
import { useRecord } from '@/common/data/record'
import { chooseLocation, getLocation, storePoint, type Point } from '@/common/location/point'
import { TXIM } from '@/common/tim'
import { request } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { hasNetwork } from '@/kit/native'
import { onPullDown } from '@/kit/pages'
import { allCategories, entryKey, pickerFilter, type PickerEntry } from './categories'
import { useShopList } from './shopList'

/** The local tab: the user's point, its categories, and its shops of the chosen category. */
export function useLocalTab() {
  const isNetwork = ref(hasNetwork())
  /** False while the tab has started without a network and not been located since. */
  const hasPoint = ref(false)

  const chosenKey = ref(entryKey(allCategories))
  const chosen = computed((): PickerEntry | undefined =>
    cateArray.value.find(entry => entryKey(entry) === chosenKey.value),
  )
  const shops = useShopList('tab', () => pickerFilter(chosen.value ?? allCategories))
  const index = useRecord(() => request('nearby/index', { lan: shops.point.lan, lat: shops.point.lat }), {
    once: true,
    silent: true,
    immediate: false,
  })
  /** Undefined while the first reply is on its way. */
  const category = computed(() => index.data?.category ?? (index.failed || index.data !== undefined ? [] : undefined))
  const cateArray = computed(() => [allCategories, ...(category.value ?? []).filter(({ path }) => path !== 'more')])
  onPullDown(index.load)

  function load(point = shops.point) {
    hasPoint.value = true
    shops.moveTo(point)
    void index.load()
  }
  function chooseCategory(key: string) {
    chosenKey.value = key
    load()
  }
  // Another point may bring other categories.
  watch(chosen, entry => {
    if (entry) return
    chosenKey.value = entryKey(allCategories)
    void shops.list.reload()
  })

  function adopt(point: Point) {
    storePoint(point)
    load(point)
  }
  let hasPicked = false
  async function pickPoint() {
    const picked = await chooseLocation(shops.point)
    if (!picked) return
    hasPicked = true
    shops.list.clear() // the new shops are read from the first one
    adopt(picked)
  }
  async function locate() {
    void TXIM.getChatDot()
    const located = await getLocation()
    // A slow position must not undo what the user picked meanwhile.
    if (located && !hasPicked) adopt(located)
    else if (!hasPoint.value) load()
  }

  function netRefresh() {
    if (!hasNetwork()) return toast('暂无网络连接，请检查网络')
    isNetwork.value = true
    void locate()
  }
  if (isNetwork.value) {
    load()
    void locate()
  }

  const options = computed(() => cateArray.value.map(entry => ({ value: entryKey(entry), text: entry.name })))
  return { isNetwork, hasPoint, shops, category, options, chosenKey, chooseCategory, pickPoint, netRefresh }
}
