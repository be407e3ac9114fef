import { session } from '@/config/session'
import { listen } from '@/kit/events'
import { openForResult } from '@/kit/pages'

type Id = string | number

declare module '@/config/request' {
  interface Api {
    'cart/getAreaDatas': { send: { pid: Id; level: 1 | 2 | 3 }; reply: Region[] }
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
    'user_address/index': { reply: { list: Address[] } }
    'user_address/setDefault': { send: { id: Id } }
    'user_address/delAddress': { send: { id: Id } }
    'user_address/store': { send: AddressForm }
    /** GET reads an address; POST saves it. */
    'user_address/edit': { send: { id: Id } & Partial<AddressForm>; reply: { address: AddressForm & { id: number } } }
    'common/addressParse': {
      send: { content: string }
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
declare module '@/kit/events' {
  interface Events {
    /** The address picked in the address book, or an empty `id` when the book is empty. */
    update_address: Address | { id: '' }
    /** An address was saved or deleted, or the cart was checked out. */
    update_list: undefined
    /** The user has chosen their region: "province - city - district". */
    finalAddress: string
  }
}

export interface Region {
  id: number
  name: string
  pinyin: string
}

export interface Address {
  id: number
  name: string
  phone: string
  /** Includes the region names; `raw_address` is the street alone. */
  address: string
  raw_address: string
  area_name: string
  province: number
  city: number
  district: number
  is_default: 0 | 1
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

/**
 * Opens the address book. Resolves when it closes: with the picked address, with an empty `id` if the book is empty, or
 * with undefined.
 */
export async function pickAddress(source = 'order'): Promise<Address | { id: '' } | undefined> {
  let picked: Address | { id: '' } | undefined
  const stops = [
    listen('update_address', address => (picked = address)),
    listen('update_list', () => (picked = undefined)), // an empty book may have just got its first address
  ]
  await openForResult('pages/template/address/address', { source })
  for (const stop of stops) stop()
  return picked
}

/** The user who has set a region since launch. Records loaded earlier still say that there is none. */
let userWithRegion: Id | undefined
listen('finalAddress', () => (userWithRegion = session.user?.id))

/** `known` is the host's flag. If it is 0, this opens the region page and returns false: the user must tap again. */
export async function requireRegion(known: unknown): Promise<boolean> {
  if (Number(known) !== 0 || (session.user && userWithRegion === session.user.id)) return true
  await openForResult('pages/template/set_region/set_region')
  return false
}
