import { computed, ref, watch } from 'vue'
import { useRecord } from '@/common/data/record'
import { request } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import type { GoodsRecord } from '../api'
import type { GoodsVariant } from '../variant'

/** Goods in one group of a group buy: price and button come with the group's record. */
export function useGroupBuyVariant() {
  const page = usePage<'pages/ypjz/goodsDetails'>()
  const { pinId = '' } = page.query
  const refusal = ref<string>()
  const pinDetail = useRecord(
    async () => {
      const reply = await request('goods_pin/pinShow', { pin_init_id: page.query.pinId })
      if (reply.code !== 200 && !pinDetail.data) refusal.value = reply.msg ?? ''
      return reply
    },
    { silent: true, changesAt: ({ exprie_ts }) => exprie_ts * 1000 },
  )
  const retry = computed(() => (pinDetail.failed && refusal.value === undefined ? pinDetail.load : undefined))

  // A group that the host refuses leads to the programme's home, but never from under another page.
  watch(
    () => refusal.value !== undefined && page.shown,
    (isLeaving, _, onCleanup) => {
      if (!isLeaving) return
      toast(refusal.value, { mask: true })
      const timer = setTimeout(() => page.replace('pages/ypjz/ypjz'), 2000)
      onCleanup(() => clearTimeout(timer))
    },
  )

  function join({ goods, shop }: GoodsRecord) {
    storage.set('ypjzGoodsInfo', {
      gname: goods.long_title,
      gprice: pinDetail.data!.pin_price,
      gimg: goods.multi_images[0] ?? '',
      sname: shop.shop_name,
      simg: shop.shop_headimage,
      pid: pinId,
    })
    return page.open('pages/ypjz/confirmation_of_order')
  }

  const variant: GoodsVariant = {
    source: 'mall',
    anchor: 'live_user_id',
    marks: ['share'],
    rolls: true,
    favourite: true,
    price: () => ({ sign: '¥', amount: pinDetail.data?.pin_price ?? '' }),
    couponUnit: '¥',
    buttons: () => [pinDetail.data && !pinDetail.data.is_join ? { text: '我要拼团', run: join } : { text: '已参加' }],
    share: {
      code: 'pin_goods',
      card: 'ypjz',
      method: 'POST',
      ext: /^\d+$/.test(pinId) ? JSON.stringify({ pinId: Number(pinId) }) : undefined,
    },
  }
  return { variant, pinDetail, retry }
}
