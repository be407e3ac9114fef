import type { Contact } from '@/kit/device'
import { simulations } from '../../services/phone/cards'

const contacts: Contact[] = [
  { name: '外婆', phones: ['139 0000-0023', '0872-2120000'] },
  { name: '林鹿', phones: ['+86 138 0000 0002'] },
  { name: '隔壁木工老杨师傅', phones: ['13900000031'] },
  { name: '没有号码的人', phones: [] },
]

simulations.contact = {
  icon: 'ledger',
  card: () => ({ title: 'Choose somebody from the contacts' }),
  answers: {
    ...Object.fromEntries(contacts.map(contact => [[contact.name, ...contact.phones].join(' '), () => contact])),
    Cancelled: () => undefined,
  },
}
