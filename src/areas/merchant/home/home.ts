/*
 * Gathers the state and actions of a merchant's home page around one record, read through readHome
 * and read again on pull-down. A change of shopId empties that record at once, so home turns
 * undefined and share does nothing until data is there again. The links to goods follow the kind
 * of the current shop, while the shared card follows the shop_type in the loaded record.
 */
import { computed, watch } from 'vue'
import { verificationPrefix } from '@/areas/order/service/code'
import { imgUrl } from '@/common/pictures/address'
import { useRecord } from '@/common/data/record'
import { useOpening } from '@/common/data/submit'
import { requestPermissions } from '@/common/device/permissions'
import { cardPicture, sendWechatCard } from '@/common/share/outside'
import { scanCode } from '@/kit/device'
import { toast } from '@/kit/dialogs'
import { onPullDown, openPage, usePage } from '@/kit/pages'
import { recordWith } from '@/kit/shape'
import { currentShop, readHome } from '../current'
import { kindOf, onlineShop } from '../kinds'

export function useShopHome() {
  const page = usePage()
  const record = useRecord(readHome, { duringSlide: true, shape: recordWith() })
  onPullDown(record.load)

  const home = computed(() => record.data)
  // A failed reload counts only while there is nothing to show; data from an earlier read stays on
  // the page.
  const hasFailed = computed(() => record.failed && !home.value)
  const shopId = computed(() => currentShop.value?.id ?? '')
  // Nothing of the shop just left shows while that of the chosen one is on its way.
  watch(shopId, () => (record.data = undefined), { flush: 'sync' })

  // Without a current shop this falls back to onlineShop with an empty id.
  const goodsPage = (name: 'goodsList' | 'newGoods') => (currentShop.value?.kind ?? onlineShop)[name](shopId.value)

  const { submit: scan } = useOpening(async () => {
    if ((await requestPermissions('android.permission.CAMERA')) !== 'granted') return
    // A scan that rejects is logged and gives undefined, so it ends below without a toast.
    const text = await scanCode().catch(console.warn)
    if (!text) return
    // Gives false for a foreign code and '' for a bare prefix; both end in the toast, so the order
    // page is not opened without an id.
    const order_id = text.startsWith(verificationPrefix) && text.slice(verificationPrefix.length)
    if (!order_id) return toast('无法识别该二维码内容')
    await page.open('pages/business/order/orderDetail', { order_id, source: 'scan' })
  })

  function share() {
    if (!home.value) return
    const { shop_id, shop_type, shop_name, dtl_headimage } = home.value.info
    void sendWechatCard({
      title: shop_name,
      image: cardPicture(imgUrl(dtl_headimage)),
      path: kindOf(shop_type).cardPath(shop_id),
    })
  }

  return {
    home,
    hasFailed,
    shopId,
    reload: record.load,
    scan,
    share,
    openGoods: () => openPage(...goodsPage('goodsList')),
    addGoods: () => openPage(...goodsPage('newGoods')),
  }
}
