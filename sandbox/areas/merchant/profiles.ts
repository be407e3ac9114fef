import { people } from '../../core/people'
import { table } from '../../core/tables'
import type { Shop } from '../mall/shops'

/** What only the merchant sees of a shop. A store's address, point and hours are in its row of `stores`. */
export interface ShopProfile {
  id: number
  products: string
  contact: string
  phone: string
  /** Of an online shop. */
  address: string
  renamedAt?: number
}

export const profiles = table<ShopProfile>('shop profiles', () => {
  const owner = { contact: '杨岚', phone: '13800000004' }
  return [
    { id: 2, products: '普洱茶、滇红、手作茶具', address: '云南省大理市大理镇人民路128号', ...owner },
    { id: 7, products: '下午茶、工夫茶体验', address: '', ...owner },
  ]
})

export function profileOf({ id, owner }: Shop) {
  const { nickname: contact, mobile: phone } = people.get(owner)!
  return profiles.get(id) ?? profiles.add({ id, products: '', contact, phone, address: '' })
}
