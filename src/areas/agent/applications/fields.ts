import { reactive } from 'vue'
import { usePictures } from '@/common/pictures/field'
import { useSinglePicture } from '@/common/pictures/single'
import { pickPictures } from '@/common/pictures/upload'
import type { Id } from '@/config/request'
import type { Application, Receiver } from './api'

export interface ChosenAddress {
  id: Id
  name: string
  phone: string
  /** With the area. */
  address: string
}
const toChosen = (receiver: Receiver | null): ChosenAddress | undefined =>
  receiver?.id ? { ...receiver, address: receiver.area_name + receiver.address } : undefined

export type ApplicationFields = ReturnType<typeof useApplicationFields>

/** What `<ApplicationForm>` shows and edits. */
export function useApplicationFields() {
  const licence = useSinglePicture({ blocks: true })
  const attachments = usePictures({
    max: Infinity,
    blocking: true,
    pick: () => pickPictures({ count: 1, compressed: true }),
  })
  const values = reactive({
    shop_name: '',
    shop_phone: '',
    shop_address: '',
    shop_longitude: '' as Id,
    shop_latitude: '' as Id,
    goods_count: '1',
    shengou_price: '0',
    bill_address: undefined as ChosenAddress | undefined,
    order_address: undefined as ChosenAddress | undefined,
  })

  /** The slot shows only the first of a saved application's licence pictures. All stay until it is replaced. */
  let savedLicence = { url: '', pictures: [] as string[] }
  const licencePictures = () =>
    licence.url === savedLicence.url ? savedLicence.pictures : licence.stored.map(({ url }) => url)

  function fill(saved: Application) {
    Object.assign(values, {
      shop_name: saved.shop_name,
      shop_phone: String(saved.shop_phone ?? ''),
      shop_address: saved.shop_address ?? '',
      shop_longitude: saved.shop_longitude ?? '',
      shop_latitude: saved.shop_latitude ?? '',
      goods_count: String(saved.goods_count),
      shengou_price: String(saved.shengou_price),
      bill_address: toChosen(saved.bill_address),
      order_address: toChosen(saved.order_address),
    } satisfies typeof values)
    const pictures = saved.shop_business_licenses ?? []
    licence.reset(pictures[0])
    savedLicence = { url: licence.url, pictures }
    attachments.reset(saved.shop_attachment ?? [])
  }

  return { values, licence, licencePictures, attachments, fill }
}
