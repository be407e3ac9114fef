/*
 * Types the address requests by merging them into the `Api` interface, so nothing here exists at
 * run time. Reading and saving an address share `AddressForm`, while changing an order's address
 * takes its own field names and sends the region as ids without their names.
 */
import type { Region } from '@/common/regions/api'
import type { Id } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'cart/setUserArea': {
      send: {
        user_province_id: Id
        user_province_info: string
        user_city_id: Id
        user_city_info: string
        user_district_id: Id
        user_district_info: string
      }
    }
    'user_address/setDefault': { send: { id: Id } }
    'user_address/delAddress': { send: { id: Id } }
    'user_address/store': { send: AddressForm }
    /** GET reads an address; POST saves it. */
    'user_address/edit': { send: { id: Id } & Partial<AddressForm>; reply: { address: AddressForm & { id: number } } }
    'common/addressParse': {
      send: { content: string }
      /**
       * Each level is a region without `pinyin` or an empty string, so test it before reading its
       * fields.
       */
      reply: { name: string; mobile: string; address: string } & Record<
        'province' | 'city' | 'district',
        Omit<Region, 'pinyin'> | ''
      >
    }
    'order_operate/addressUpdate': {
      send: {
        order_id: Id
        receive_name: string
        receive_phone: string
        receive_address: string
        province_id: Id
        city_id: Id
        district_id: Id
      }
    }
  }
}

export interface AddressForm {
  name: string
  phone: string
  province: Id
  city: Id
  district: Id
  address: string
  address_name: string
  is_default: 0 | 1 | ''
}
