import { trackEdits } from '@/common/data/edits'
import { requireSuccess } from '@/common/data/reply'
import { sendOnce } from '@/common/data/sendOnce'
import { request } from '@/config/request'
import type { Address, AddressForm } from './api'

const isCopyOf = (address: Address, form: AddressForm) =>
  address.name.trim() === form.name.trim() &&
  address.phone.trim() === form.phone.trim() &&
  address.raw_address.trim() === form.address.trim() &&
  (['province', 'city', 'district'] as const).every(level => address[level] === Number(form[level]))

const edit = (id: number, form: AddressForm) => request('user_address/edit', { ...form, id }, { isReturn: 1 })

const createAdder = () =>
  sendOnce<AddressForm, Address>({
    send: form => request('user_address/store', form, { isReturn: 1 }),
    async find(form) {
      const book = requireSuccess(await request('user_address/index', {}, { method: 'GET', isReturn: 1 }))
      return book?.list.find(address => isCopyOf(address, form))
    },
    update: ({ id }, form) => edit(id, form),
  })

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
    return edit(id, { ...(place === entriesOf(form).place ? form : address), ...rest })
  }
}

/** Saves one editor's address: a new one, or the changes of one that was loaded. */
export const createAddressSaver = (loaded: AddressForm & { id?: number }) =>
  loaded.id ? createChanger(loaded.id, { ...loaded }) : createAdder()
