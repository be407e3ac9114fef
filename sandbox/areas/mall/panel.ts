/*
 * Builds the panel card for the home tab's theme, start picture and newest version. Its actions
 * assign directly to the objects that homeSettings() and release() return, so there is no separate
 * step for saving.
 */
import { action, type PanelCard } from '../../core/panel/card'
import { release } from '../account/settings'
import { homeSettings } from './home'

/**
 * The first entry is also the label of an empty theme: choosing it stores '', while "gray" is
 * stored as it is.
 */
const themes = ['in colour', 'gray'] as const

/** The operator's settings for the home tab. */
export const homeCard: PanelCard = {
  title: 'Home tab',
  // Read anew on each call, so that the start picture's button offers the opposite of the present
  // state.
  rows: () => {
    const shown = homeSettings()
    return [
      {
        id: 'theme',
        title: 'Theme',
        text: shown.theme || themes[0],
        actions: themes.map(look => action(look, () => (shown.theme = look === 'gray' ? look : ''))),
      },
      {
        id: 'start',
        title: 'Start picture',
        text: shown.hasStartPicture ? 'shown at every start' : 'none',
        actions: [
          action(shown.hasStartPicture ? 'Withdraw' : 'Show', () => (shown.hasStartPicture = !shown.hasStartPicture)),
        ],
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
