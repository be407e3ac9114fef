import { computed, ref, watch } from 'vue'
import { useKeptForm } from '@/common/data/keptForm'
import { useRecord } from '@/common/data/record'
import { sendOnce } from '@/common/data/sendOnce'
import { useSubmit } from '@/common/data/submit'
import { accepted, request, type Id } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { expectPage } from '@/kit/prefetch'
import { isTextOrNumber, recordWith } from '@/kit/shape'
import type { Filing } from './api'
import { useApplicationFields } from './fields'
import { amountsOf, countError, isInBand } from './price'
import { useApplication } from './records'
import { isRefused } from './states'

/** How many pages close after a filing that began on a goods page. The mall's closes together with the form. */
const pagesToClose: Record<string, number> = {
  'pages/cbean/goodsDetails': 1,
  'pages/template/goodsDetails/goodsDetails': 2,
}

/** Files a new application, or the one of `bid` again. `showAddresses` scrolls to the two addresses. */
export function useFiling(showAddresses: () => void) {
  const page = usePage<'pages/bill/purchase'>()
  const { gid = '', sid = '', count, bid } = page.query
  const fields = useApplicationFields()
  const { values, licence, attachments } = fields
  /** The band's minimum replaces this price, but not one that the user has typed or the staff have decided on. */
  let placeholderPrice: string | undefined = values.shengou_price
  if (count) values.goods_count = count
  const restore = useKeptForm(values)

  const saved = bid ? useApplication(bid, { once: true }) : undefined
  const goods = (): { goods_id: Id; sku_id: Id } => ({
    goods_id: saved?.data?.goods_id ?? gid,
    sku_id: saved?.data?.sku_id ?? sid,
  })
  const band = useRecord(() => request('goods_shengou/shengouConf', goods()), {
    once: true,
    immediate: !saved,
    shape: recordWith({ min_price: isTextOrNumber, max_price: isTextOrNumber }),
  })

  watch(
    () => saved?.data,
    application => {
      fields.fill(application!)
      placeholderPrice = [1, 2].includes(application!.status) ? undefined : values.shengou_price
      restore()
      void band.load()
    },
  )
  watch(
    () => band.data,
    config => values.shengou_price === placeholderPrice && (values.shengou_price = String(config!.min_price)),
  )

  const amounts = computed(() => amountsOf({ price: values.shengou_price, count: values.goods_count, band: band.data }))

  /** The first thing that keeps the form from being sent. */
  const problem = computed((): { text: string; isAddress?: true } | undefined => {
    if (!values.shop_name) return { text: '请输入店铺名称' }
    if (!values.shop_address) return { text: '请选择店铺地址' }
    if (!values.shop_phone) return { text: '请输入联系方式' }
    if (!licence.url) return { text: '请上传营业执照' }
    const wrongCount = countError(values.goods_count)
    if (wrongCount) return { text: wrongCount }
    if (!isInBand(values.shengou_price, band.data)) return { text: '请调整商品价格' }
    if (!values.bill_address) return { text: '请选择随货同行单地址', isAddress: true }
    return values.order_address ? undefined : { text: '请选择商品收货地址', isAddress: true }
  })

  const send = sendOnce((shop_attachment: string[]) => {
    const filing: Filing = {
      shop_name: values.shop_name,
      shop_phone: values.shop_phone,
      shop_address: values.shop_address,
      shop_longitude: values.shop_longitude,
      shop_latitude: values.shop_latitude,
      shop_business_licenses: fields.licencePictures(),
      shop_attachment,
      ...goods(),
      goods_count: values.goods_count,
      shengou_price: values.shengou_price,
      bill_address_id: values.bill_address!.id,
      order_address_id: values.order_address!.id,
      ...amounts.value,
    }
    return bid && isRefused(saved!.data!)
      ? request('goods_shengou/shengouUpdate', { id: bid, ...filing }, { movesMoney: true })
      : request('goods_shengou/shengouSubmit', filing, { movesMoney: true })
  })

  const isFiled = ref(false)
  // It tells whether a lost application has arrived, so it has to open even if the network goes.
  expectPage('pages/bill/index')
  const { submit } = useSubmit(
    async () => {
      void band.retry()
      await licence.finish()
      if (problem.value?.isAddress) showAddresses()
      if (problem.value) return toast(problem.value.text)
      const pictures = await attachments.finish()
      await accepted(send(pictures.map(({ url }) => url)).finally(loading()))
      isFiled.value = true
      return true
    },
    {
      once: true,
      input: () => [values, licence.tile, attachments.tiles],
      // The price may have changed while the form was filled in.
      reread: band,
      // The application may have arrived. The user's list shows whether it has, before a second one is sent.
      onLost: () => page.open('pages/bill/index', {}, { tab: 'own' }),
    },
  )

  const { submit: leave } = useSubmit(() => page.close(pagesToClose[page.below ?? '']))

  return { fields, saved, band, amounts, problem, submit, isFiled, leave }
}
