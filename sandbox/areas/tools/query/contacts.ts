import { refuse } from '../../../core/refuse'
import { memory, table } from '../../../core/tables'
import { autoAnswers } from '../../../services/phone/cards'

export const writtenContacts = table<{ id: number; phone: string; name: string; mobile: string }>('written contacts')
/** Every `failsEvery`th write fails; 0: none does. */
export const contactWrites = memory('writes of contacts', () => ({ failsEvery: 0, count: 0 }))

// A batch writes many at once, so they get no card each.
autoAnswers.addContact = (contact, phone) => {
  const writes = contactWrites()
  if (writes.failsEvery && ++writes.count % writes.failsEvery === 0) refuse('The contact was not written')
  return String(writtenContacts.add({ ...contact, phone: phone.id }).id)
}
