import { computed, ref } from 'vue'
import { useRecord } from '@/common/data/record'
import { storedPoint } from '@/common/location/point'
import { cardPicture, sendWechatCard } from '@/common/share/outside'
import { request } from '@/config/request'
import type { ServiceRow, ShopInfo } from '../api'

/** What the page shows until the host has answered. */
const blankShop: ShopInfo = {
  shop_images: [],
  shop_name: '',
  shop_star: 5,
  focus: 0,
  is_business: 0,
  shop_open_time: '',
  shop_address: '',
  shop_lat: '',
  shop_lan: '',
  shop_tell: '',
}

/** A local shop and the first page of its services. */
export function useLocalShop(shop_id: string | undefined) {
  const { lan = '', lat = '' } = storedPoint() ?? {}
  const readShop = () => request('nearby/shopDetail', { lan, lat, shop_id }, { isReturn: 1 })
  const detail = useRecord(readShop, { silent: true })
  /** A refusal counts as a reply without rows, but takes away none that are shown. */
  let rows: ServiceRow[] = []
  const list = useRecord(
    async () => {
      const { code, msg, data } = await request('nearby/shopDetailGoodsList', { shop_id, page: 1 })
      if (code === 200) rows = data?.data ?? []
      return { code: 200, msg, data: rows }
    },
    { silent: true },
  )

  // A reply may lack the shop: then the last one stays.
  const shop = computed<ShopInfo>(last => detail.data?.shop_info ?? last ?? blankShop)
  const pictures = computed(() => shop.value.shop_images ?? [])
  /** Undefined until the host has answered. */
  const goods = computed(() => list.data)
  /** A change on this page outranks the record, which may have been read before it. */
  const changedFollow = ref<boolean>()
  /** Undefined until the shop has loaded. */
  const isFollowed = computed({
    get: () => changedFollow.value ?? (shop.value === blankShop ? undefined : shop.value.focus === 1),
    set: now => (changedFollow.value = now),
  })
  async function readFollowed() {
    const { code, data } = await readShop()
    return code === 200 && data?.shop_info ? data.shop_info.focus === 1 : undefined
  }

  function share() {
    const [picture] = pictures.value
    void sendWechatCard({
      title: shop.value.shop_name,
      image: picture ? cardPicture(picture) : '/static/log1.png',
      path: `/pagesAround/around/index?id=${shop_id}`,
    })
  }

  const hasFailed = computed(() => detail.failed || list.failed)
  const retry = () => Promise.all([detail.retry(), list.retry()])
  return { shop, pictures, goods, isFollowed, readFollowed, hasFailed, retry, share }
}
