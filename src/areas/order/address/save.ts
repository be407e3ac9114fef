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

/** Saves one editor's address. */
export function createAddressSaver() {
  const add = sendOnce<AddressForm, Address>({
    send: form => request('user_address/store', form, { isReturn: 1 }),
    async find(form) {
      const book = requireSuccess(await request('user_address/index', {}, { method: 'GET', isReturn: 1 }))
      return book?.list.find(address => isCopyOf(address, form))
    },
    update: ({ id }, form) => edit(id, form),
  })
  return (form: AddressForm & { id?: number }): Promise<{ code: number; msg: string }> =>
    form.id ? edit(form.id, form) : add(form)
}
