/*
 * Builds a panel card with one row for each person, whose action sends text as that person through
 * sendAs. `rows` makes a map from display names to accounts and group ids, which both fills the
 * choice of recipients and resolves the one picked.
 */
import { action, type PanelCard } from '../../core/panel/card'
import { people } from '../../core/people'
import { accountOf } from './accounts'
import { sendAs } from '.'
import { accountStateOf, groups } from './store'

/** Lets a tester send messages as any user. */
export const chatCard: PanelCard = {
  title: 'Chat',
  rows: () => {
    // Of two equal names the later entry wins, and groups come after people.
    const names = new Map([
      ...people.all.map(person => [person.nickname, accountOf(person)] as const),
      ...[...groups()].map(([id, { group }]) => [group!.name, id] as const),
    ])
    return people.all.map(person => ({
      id: person.id,
      title: person.nickname,
      picture: person.avatar,
      text: accountStateOf(accountOf(person)).connections.size ? 'on the line' : '',
      actions: [
        action('Say', ({ text, to }) => sendAs(accountOf(person), names.get(to)!, text), {
          text: '在吗？',
          to: [...names.keys()].filter(name => name !== person.nickname),
        }),
      ],
    }))
  },
}
