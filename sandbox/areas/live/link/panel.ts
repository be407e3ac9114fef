/*
 * Turns the current invitations, links and running lives into panel rows whose buttons play the
 * simulated side of a link-mic. The rows hold no state of their own: they are derived from the
 * shared tables at each call of `rows`, and a button reaches back into those tables through `ask`,
 * `accept`, `turnDown`, `switchMedia` and `hangUp`. A request begins with `ask`, which makes it
 * appear among the request rows, and agreeing to it creates the link that the link rows are built
 * from. Whether the anchor is simulated decides which kind of row a live gets.
 */
import type { Media } from '@/areas/live/room/protocol'
import { action, type PanelCard, type Row } from '../../../core/panel/card'
import { people } from '../../../core/people'
import { accountOf, addMembers, personOf } from '../../../services/chat'
import { connectedViewers, regulars } from '../audience'
import { sendSignal } from '../lines'
import { anchorOf, groupOf, lives, type Live } from '../rooms'
import { invitations, isSimulated, links, sidesOf } from './links'
import { accept, ask, hangUp, lastSignal, sendLinkSignal, switchMedia, turnDown } from './simulated'

/**
 * The id must belong to a known person, because an unknown one passes the type check here and
 * fails later, at the first property read.
 */
const person = (id: number) => people.get(id)!
const media = { medium: ['inviteVideo', 'inviteVoice'] } as const
/**
 * These answers and switches can be sent with no request or link behind them, to see how the
 * anchor's page takes them.
 */
const flags = ['agreeLm', 'refuseLm', 'closeLm', 'switchVoice', 'switchVideo'] as const

/** A real anchor gets requests from a viewer and from another anchor. */
function consoleRow(live: Live): Row {
  const anchor = anchorOf(live)
  // Needs at least two regulars. The viewer applies through `ask`, which records an invitation,
  // while the stranger's flags go straight out as signals and leave no invitation behind.
  const [viewer, stranger] = regulars.map(person)
  return {
    id: `console ${live.id}`,
    title: `${anchor.nickname}'s console`,
    picture: anchor.avatar,
    actions: [
      action('Five viewers join', () =>
        addMembers(
          groupOf(live),
          regulars.map(id => accountOf({ id })),
        ),
      ),
      action(`${viewer!.nickname} applies`, ({ medium }) => ask(viewer!, anchor, 'a2u', medium as Media), media),
      action('云岭茶娘 invites to PK', () => ask(person(1701), anchor, 'u2u')),
      action('Private message', ({ text }) => sendSignal(viewer!, anchor, 'siliao', text), {
        text: '主播，这个还有货吗？',
      }),
      action('A stranger signals', ({ flag }) => sendLinkSignal(stranger!, anchor, flag, { lmid: 1 }), { flag: flags }),
      action('Ended on another phone', () => sendSignal(anchor, anchor, 'closeLive')),
    ],
  }
}

/** A simulated anchor invites her real viewers, or links with a simulated one for them to watch. */
function audienceRows(live: Live): Row[] {
  const anchor = anchorOf(live)
  const guest = person(regulars[0]!)
  // `ask` has to run first: `accept` and `announceLink` read the type and the medium back from the
  // guest's last signal, and without a fresh one they would use an older signal or their defaults.
  function linkGuest({ medium }: { medium: string }) {
    ask(guest, anchor, 'a2u', medium as Media)
    accept(guest, anchor)
  }
  // A live with nobody connected yields no rows. The live's id is part of the row id, so a viewer
  // connected to two lives still gets distinct rows.
  return connectedViewers(live).map(account => {
    const viewer = personOf(account)!
    return {
      id: `viewer ${live.id} ${viewer.id}`,
      title: `${viewer.nickname} watches ${anchor.nickname}`,
      picture: viewer.avatar,
      actions: [
        action('Invite', ({ medium }) => ask(anchor, viewer, 'u2a', medium as Media), media),
        action(`Link with ${guest.nickname}`, linkGuest, media),
      ],
    }
  })
}

/**
 * A request between two real people is dropped, since an empty array vanishes in `flatMap`. If the
 * asked person is simulated the row offers the answers, even when the asker is simulated too;
 * otherwise it offers the withdrawal.
 */
const requestRows = (): Row[] =>
  invitations.all.flatMap(({ id, askerId, askedId }) => {
    const [asker, asked] = [person(askerId), person(askedId)]
    // Reads the direction from asker to asked, so a refusal sent the other way does not show up in
    // the row's text.
    const { flag = '' } = lastSignal(asker, asked)
    const actions = isSimulated(askedId)
      ? [action('Agree', () => accept(asker, asked)), action('Refuse', () => turnDown(asker, asked, 'refuseLm'))]
      : [action('Withdraw', () => turnDown(asker, asked, 'cancelLm'))]
    // A withdrawn request stays listed: agreeing to it plays an answer that crosses the withdrawal.
    return isSimulated(askerId) || isSimulated(askedId)
      ? { id: `request ${id}`, title: `${asker.nickname} asks ${asked.nickname}`, text: flag, actions }
      : []
  })

/**
 * A link gives one row per simulated side: two when both are simulated, one when a real person is
 * on the other end. The user id in the row id keeps those two apart.
 */
const linkRows = (): Row[] =>
  links.all.flatMap(link =>
    sidesOf(link)
      .filter(([own]) => isSimulated(own.userId))
      .map(([own, other]) => ({
        id: `link ${link.id} ${own.userId}`,
        title: `${person(own.userId).nickname} is linked with ${person(other.userId).nickname}`,
        actions: [
          action('Camera off', () => switchMedia(own, other, 'switchVoice')),
          action('Camera on', () => switchMedia(own, other, 'switchVideo')),
          action('Hang up', () => hangUp(own, other)),
        ],
      })),
  )

export const linkMicCard: PanelCard = {
  title: 'Link-mic and consoles',
  rows: () => [
    ...requestRows(),
    ...linkRows(),
    ...lives
      .filter(live => !live.endedAt)
      .flatMap(live => (isSimulated(anchorOf(live).id) ? audienceRows(live) : consoleRow(live))),
  ],
}
