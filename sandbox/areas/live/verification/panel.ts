/*
 * Shows the anchors in the sandbox's panel, with one button each that bans them or gives the
 * permission back.
 */
import { action, type PanelCard } from '../../../core/panel/card'
import { isCommonPerson, people } from '../../../core/people'
import { rooms, type Room } from '../rooms'

/**
 * An empty appeal still shows as an appeal, since only undefined means none.
 */
function stateOf({ isVerified, mayStart, appeal }: Room) {
  const right = mayStart ? 'may go live' : appeal === undefined ? 'banned' : `banned, appeals: "${appeal}"`
  return `${isVerified ? 'Verified' : 'Not verified'}, ${right}`
}

export const anchorsCard: PanelCard = {
  title: 'Anchors',
  // Giving the permission back also clears the appeal; otherwise applyNormal would refuse a new
  // one after a later ban.
  rows: () =>
    rooms
      .filter(({ anchorId }) => isCommonPerson(people.get(anchorId)!) || people.get(anchorId)!.newcomer)
      .map(room => ({
        id: room.id,
        title: people.get(room.anchorId)!.nickname,
        text: stateOf(room),
        actions: [
          room.mayStart
            ? action('Ban', () => (room.mayStart = false))
            : action(room.appeal === undefined ? 'Lift the ban' : 'Grant the appeal', () =>
                Object.assign(room, { mayStart: true, appeal: undefined }),
              ),
        ],
      })),
}
