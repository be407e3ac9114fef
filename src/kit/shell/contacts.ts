import { Contacts, PhoneType } from '@capacitor-community/contacts'
import type { Contact } from '../device'

export async function pickContact(): Promise<Contact | undefined> {
  // The plugin never answers for a picker that is closed without a choice. A touch on the app shows that it is gone.
  const closed = new Promise<undefined>(done => addEventListener('pointerdown', () => done(undefined), { once: true }))
  const picked = await Promise.race([Contacts.pickContact({ projection: { name: true, phones: true } }), closed])
  if (!picked) return undefined
  const { name, phones = [] } = picked.contact
  return { name: name?.display ?? undefined, phones: phones.flatMap(({ number }) => number ?? []) }
}

export async function addContact(name: string, mobile: string) {
  const contact = { name: { given: name }, phones: [{ type: PhoneType.Mobile, number: mobile }] }
  return (await Contacts.createContact({ contact })).contactId
}
