import { request, Unanswered } from '@/config/request'
import type { Address, AddressForm } from './api'

const isCopyOf = (address: Address, form: AddressForm) =>
  address.name.trim() === form.name.trim() &&
  address.phone.trim() === form.phone.trim() &&
  address.raw_address.trim() === form.address.trim() &&
  (['province', 'city', 'district'] as const).every(level => Number(address[level]) === Number(form[level]))

/** Saves one editor's address. A new address whose reply was lost is looked up in the book rather than added twice. */
export function createAddressSaver() {
  /** What was sent without a reply. */
  const unconfirmed: AddressForm[] = []
  const edit = (form: AddressForm, id: number) => request('user_address/edit', { ...form, id }, { isReturn: 1 })

  return async (form: AddressForm & { id?: number }): Promise<{ code: number; msg: string }> => {
    if (form.id) return edit(form, form.id)
    if (unconfirmed.length) {
      const book = await request('user_address/index', {}, { method: 'GET', isReturn: 1 })
      if (book.code !== 200) return book
      for (const sent of unconfirmed) {
        const arrived = book.data.list.find(address => isCopyOf(address, sent))
        // The user may have corrected the form since.
        if (arrived) return JSON.stringify(sent) === JSON.stringify(form) ? book : edit(form, arrived.id)
      }
    }
    return request('user_address/store', form, { isReturn: 1 }).catch(error => {
      if (error instanceof Unanswered && error.mayHaveActed) unconfirmed.push(form)
      throw error
    })
  }
}
