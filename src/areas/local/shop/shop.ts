import { computed, ref } from 'vue'
import { useRecord } from '@/common/data/record'
import { storedPoint } from '@/common/location/point'
import { cardPicture, sendWechatCard } from '@/common/share/outside'
import { request } from '@/config/request'
import type { ShopInfo } from '../api'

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
  const list = useRecord(() => request('nearby/shopDetailGoodsList', { shop_id, page: 1 }), { silent: true })

  const shop = computed(() => detail.data?.shop_info ?? blankShop)
  const pictures = computed(() => shop.value.shop_images ?? [])
  /** Undefined while loading. */
  const goods = computed(() => list.data?.data ?? (list.failed || list.data !== undefined ? [] : undefined))
  /** A change on this page outranks the record, which may have been read before it. */
  const changedFollow = ref<boolean>()
  /** Undefined until the shop has loaded. */
  const isFollowed = computed({
    get: () => changedFollow.value ?? (detail.data?.shop_info ? shop.value.focus === 1 : undefined),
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

  const hasFailed = computed(() => detail.failed)
  const reload = () => Promise.all([detail.load(), list.load()])
  return { shop, pictures, goods, isFollowed, readFollowed, hasFailed, reload, share }
}
