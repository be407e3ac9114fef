/*
 * Shows the latest 20 written contacts and sets how often a write fails, through the state that
 * `autoAnswers.addContact` counts in.
 */
import { action, type PanelCard } from '../../../core/panel/card'
import { contactWrites, writtenContacts } from './contacts'

/**
 * The values are divisors of the write count: 3 fails writes 3, 6 and 9.
 */
const modes = { 'All succeed': 0, 'Every third fails': 3, 'All fail': 1 }

export const contactsCard: PanelCard = {
  title: 'Contacts written to the phones',
  // Choosing a mode restarts the count, so a full run of successes comes first.
  rows: () => [
    {
      id: 'writes',
      title: `${writtenContacts.all.length} written`,
      text: Object.entries(modes).find(([, every]) => every === contactWrites().failsEvery)?.[0],
      actions: Object.entries(modes).map(([label, failsEvery]) =>
        action(label, () => void Object.assign(contactWrites(), { failsEvery, count: 0 })),
      ),
    },
    ...writtenContacts.all
      .slice(-20)
      .toReversed()
      .map(({ id, phone, name, mobile }) => ({ id, title: name, text: `${mobile} · phone ${phone}` })),
  ],
}
