import { computed, reactive, watch } from 'vue'
import { useRecord } from '@/common/data/record'
import { sendOnce } from '@/common/data/sendOnce'
import { useSubmit } from '@/common/data/submit'
import { accepted, request } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { usePage } from '@/kit/pages'
import type { ReturnGoods, ReturnParcel } from './api'

export interface ParcelGoods {
  id: number
  name: string
  picture?: string
}
export interface ParcelDraft {
  key: number
  /** Indexes into the refund's goods, where one id may stand twice. */
  contents: number[]
  courierId?: string | number
  number: string
}

/** What differs between the current and the older parcel page. */
interface Generation {
  readGoods: (row: ReturnGoods) => ParcelGoods
  /** The parcel starts with all goods in it. */
  startsFull: boolean
  /** What a parcel with goods of these names is called. */
  nameOf: (names: string[]) => string
  noCourier: string
  noNumber: string
  /** A mask covers the page while the parcels are sent. */
  masks: boolean
  /**
   * The page below takes `update_detail` for proof that the parcels are saved and gives way to another page.
   * It is told only after this page has closed, and never after a lost answer.
   */
  openerGivesWay: boolean
}
const generations = {
  current: {
    readGoods: row => ({ id: row.goods_id, name: row.goods_name, picture: row.goods_image }),
    startsFull: true,
    nameOf: names => names.join(),
    noCourier: '请选择物流公司',
    noNumber: '请填写物流单号',
    masks: true,
    openerGivesWay: false,
  },
  older: {
    readGoods: row => ({ id: row.id, name: row.title }),
    startsFull: false,
    nameOf: ([first = '']) => first,
    noCourier: '请选择物流',
    noNumber: '请选填写物流单号',
    masks: false,
    openerGivesWay: true,
  },
} satisfies Record<string, Generation>

/** The parcels in which the goods of the refund that the page's address names go back to the shop. */
export function useReturnParcels(generation: keyof typeof generations) {
  const settings: Generation = generations[generation]
  const page = usePage<'pages/template/afterService/logistics'>()
  const { or_id = '' } = page.query

  const goodsRecord = useRecord(() => request('order_operate/orderRefundGoods', { or_id }), {
    once: true,
    silent: true,
  })
  const courierRecord = useRecord(() => request('order_operate/logisticsCode'), { once: true, silent: true })
  const goods = computed(() => goodsRecord.data?.map(settings.readGoods) ?? [])
  const couriers = computed(() => courierRecord.data?.map(({ id, name }) => ({ value: id, text: name })) ?? [])
  /** Asks again for a list that didn't arrive. */
  function reloadFailed() {
    for (const record of [goodsRecord, courierRecord]) void record.retry()
  }

  const parcels = reactive<ParcelDraft[]>([])
  let lastKey = 0
  const add = () => void parcels.push({ key: ++lastKey, contents: [], number: '' })
  add()
  if (settings.startsFull) watch(goods, all => (parcels[0]!.contents = [...all.keys()]))

  const goodsIn = (parcel: ParcelDraft) => parcel.contents.map(index => goods.value[index]!)
  const nameOf = (parcel: ParcelDraft) => settings.nameOf(goodsIn(parcel).map(({ name }) => name))
  function problemOf(parcel: ParcelDraft) {
    if (!parcel.contents.length) return '请选择商品'
    if (parcel.courierId === undefined) return settings.noCourier
    return parcel.number ? undefined : settings.noNumber
  }
  const toRecord = (parcel: ParcelDraft): ReturnParcel => ({
    orl_refund_id: or_id,
    orl_goods_id: goodsIn(parcel)
      .map(({ id }) => id)
      .join(),
    goods_name: nameOf(parcel),
    orl_logistics_id: parcel.courierId!,
    logistics_name: couriers.value.find(({ value }) => value === parcel.courierId)!.text,
    orl_logistics_num: parcel.number,
  })

  const store = sendOnce((data: ReturnParcel[]) => {
    const options = { json: true, query: { or_id }, isReturn: 1, movesMoney: true } as const
    return request('order_operate/orderRefundLogistics', { data }, options)
  })
  const { submit, busy } = useSubmit(
    async () => {
      const problem = parcels.map(problemOf).find(Boolean)
      if (problem) return toast(problem)
      await accepted(store(parcels.map(toRecord)).finally(settings.masks ? loading() : undefined))
      if (!settings.openerGivesWay) publish('update_detail')
      await page.close()
      if (settings.openerGivesWay) publish('update_detail')
    },
    {
      input: () => parcels.length > 1 && parcels.map(({ courierId, number }) => [courierId, number]),
      onLost: () => settings.openerGivesWay || publish('update_detail'),
    },
  )
  return { goods, couriers, reloadFailed, parcels, add, nameOf, submit, busy }
}
