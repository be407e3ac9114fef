import { trackEdits } from '@/common/data/edits'
import { sendOnce } from '@/common/data/sendOnce'
import { request } from '@/config/request'
import type { AddressForm } from './api'

/** The place is one entry: one version's region with another's street would lead nowhere. */
const entriesOf = ({ name, phone, is_default, province, city, district, address }: AddressForm) => ({
  name,
  phone,
  is_default,
  place: [province, city, district, address].join(),
})

/** Saves what was edited, and keeps what has changed on another phone meanwhile. */
function createChanger(id: number, loaded: AddressForm) {
  const merge = trackEdits(entriesOf(loaded))
  return async (form: AddressForm) => {
    const current = await request('user_address/edit', { id }, { method: 'GET', isReturn: 1 })
    if (current.code !== 200) return current
    const { address } = current.data
    const { place, ...rest } = merge(entriesOf(form), entriesOf(address))
    const saved = { ...(place === entriesOf(form).place ? form : address), ...rest, id }
    return request('user_address/edit', saved, { isReturn: 1 })
  }
}

/** Saves one editor's address: a new one, or the changes of one that was loaded. */
export const createAddressSaver = (loaded: AddressForm & { id?: number }) =>
  loaded.id
    ? createChanger(loaded.id, { ...loaded })
    : sendOnce((form: AddressForm) => request('user_address/store', form, { isReturn: 1 }))
