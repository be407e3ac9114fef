/*
 * Lets a tester bring open groups to an end by adding members, filling them up or letting their
 * time run out. It goes through `addMember` and `dissolve`, so orders, refunds and red packets
 * come about as they do for the app's own joins. A settled group is gone from the rows when they
 * are next built.
 */
import { action, type PanelCard } from '../../../core/panel/card'
import { people } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { dateTime } from '../../../core/time'
import { crowd } from '../crowd'
import { isMemberOf, missingIn, type BuyingGroup } from './groups'
import { addMember, currentGroups, dissolve } from './settlement'
import { titleOf } from './views'

const nameOf = (id: number) => people.get(id)!.nickname

/** Adds somebody who pays by WeChat Pay. The crowd comes first, so that the common accounts' books stay as they are. */
function addStranger(group: BuyingGroup, winner?: number) {
  // The crowd appears twice, once more among all the people, which does no harm: the search takes
  // the first who isn't a member.
  const candidates = [...crowd, ...people.all.map(({ id }) => id).toReversed()]
  addMember(group, { user: candidates.find(id => !isMemberOf(group, id)) ?? refuse('Nobody is left') }, winner)
}

function fillUp(group: BuyingGroup, winnerName: string) {
  // Looked up before anybody is added, so the winner is one of the present members. `Draw the
  // winner` normally matches no nickname, which leaves undefined and makes `addMember` draw.
  const winner = group.members.find(({ user }) => nameOf(user) === winnerName)?.user
  // The last place filled sets `isSettled` on this same object, which ends the loop: a group that
  // lacks 2 takes two rounds. If people run out first, the refusal ends it.
  while (!group.isSettled) addStranger(group, winner)
}

export const groupsCard: PanelCard = {
  title: 'Buying groups',
  rows: () =>
    currentGroups()
      .filter(({ isSettled }) => !isSettled)
      .map(group => ({
        id: group.id,
        title: titleOf(group),
        text: `started by ${nameOf(group.organiser)} · lacks ${missingIn(group)} · ends ${dateTime(group.endsAt)}`,
        actions: [
          action('Add a member', () => addStranger(group)),
          action('Fill up', ({ winner }) => fillUp(group, winner), {
            winner: ['Draw the winner', ...group.members.map(({ user }) => nameOf(user))],
          }),
          action('Let the time run out', () => dissolve(group)),
        ],
      })),
}
