import type { ShopId } from '../api'

declare module '@/config/request' {
  interface BusinessApi {
    'shop_address/shopList': { send: { shop_id: ShopId }; reply: ShopAddress[] }
    /** `address` is the detail alone: the host puts the region's names before it. */
    'shop_address/shopAddress': { send: Omit<ShopAddress, 'id'> & { shop_id: ShopId } }
    /** `address` is the whole line: the host stores it as it is. */
    'shop_address/addressUpdate': { send: ShopAddress & { shop_id: ShopId } }
    'shop_address/del': { send: { id: number; shop_id: ShopId } }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/business/storeManagement/editAddress': { query: { title: '添加新地址' | '编辑' } }
  }
}

declare module '@/kit/storage' {
  interface Stored {
    /** The shop address that is being edited. */
    info: ShopAddress & { shop_id: ShopId }
    /** Set when the shop's addresses have changed, so that their list reads them again. */
    address: { isars: true }
  }
}

export interface AddressRegion {
  province: number
  city: number
  district: number
  province_name: string
  city_name: string
  district_name: string
}

export interface ShopAddress extends AddressRegion {
  id: number
  name: string
  phone: string
  /** The whole line, with the names of the region. */
  address: string
  /** 1: the default address; 2: any other. */
  is_default: 1 | 2
}
