/*
 * Gives testers control over the three prize draws, the lucky wheel's tries and the calendar. A
 * fixed prize holds for one draw: `pick` forgets it, and the row says `random` again when next
 * built.
 */
import { action, type PanelCard } from '../../../core/panel/card'
import { byAccount } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { skipDay } from '../calendar'
import { giveTries, wheelDraw } from '../luckyWheel/actions'
import { giftDraw } from '../membership/gifts'
import { gridDraw } from '../points/grid'

export const drawsCard: PanelCard = {
  title: 'Draws',
  // The choices come from `all`, not `shown`, so prizes of weight 0 can be fixed too. They are
  // passed by title, which is what `fixNext` stores and `pick` compares.
  rows: () => [
    ...[giftDraw, wheelDraw, gridDraw].map(draw => ({
      id: draw.name,
      title: draw.name,
      text: `Next prize: ${draw.fixed() ?? 'random'}. The last in the list is on no sector.`,
      actions: [
        action('Fix the next prize', ({ prize }) => draw.fixNext(prize), {
          prize: draw.all().map(({ title }) => title),
        }),
      ],
    })),
    {
      id: 'tries',
      title: 'Tries at the lucky wheel',
      actions: [
        action('Give three tries', ({ account }) => giveTries(byAccount(account) ?? refuse('No such account'), 3), {
          account: '13800000001',
        }),
      ],
    },
    {
      id: 'day',
      title: 'Sign-in, tasks and tries',
      text: 'They begin anew each day.',
      actions: [action('Let a day pass', skipDay)],
    },
  ],
}
