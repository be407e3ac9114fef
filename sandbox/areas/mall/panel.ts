import { action, type PanelCard } from '../../core/panel/card'
import { release } from '../account/settings'
import { homeSettings } from './home'

const looks = ['in colour', 'gray'] as const

/** What the people who run the shop decide about its first page. */
export const homeCard: PanelCard = {
  title: 'Home tab',
  rows: () => {
    const shown = homeSettings()
    return [
      {
        id: 'theme',
        title: 'Theme',
        text: shown.theme || looks[0],
        actions: looks.map(look => action(look, () => (shown.theme = look === 'gray' ? look : ''))),
      },
      {
        id: 'start',
        title: 'Start picture',
        text: shown.greets ? 'greets at every start' : 'none',
        actions: [action(shown.greets ? 'Withdraw' : 'Greet', () => (shown.greets = !shown.greets))],
      },
      {
        id: 'version',
        title: 'Newest version',
        text: release().newest,
        actions: [action('Release', ({ version }) => (release().newest = version), { version: '2.3.0' })],
      },
    ]
  },
}
