/*
 * Gives the panel its controls for running live rooms and for the red packets in them. Actions
 * change the same tables that the request handlers use and then send the chat line or signal that
 * tells the clients. Audience actions exist for each running live, while anchor actions are added
 * only where the sandbox plays the anchor. People and gifts are picked by name in the fields and
 * looked up again when an action runs.
 */
import { isCount, toCents } from '../../../core/fields'
import { changeBalance, yuan } from '../../../core/money'
import { claimedCents, refundExpired, statusOf } from '../../../core/packets'
import { action, type Action, type PanelCard } from '../../../core/panel/card'
import { isCommonPerson, people, picture, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { day } from '../../../core/time'
import { accountOf, administrator, sendAs } from '../../../services/chat'
import { cdn } from '../../../services/chat/accounts'
import { custom } from '../../../services/chat/elements'
import { blackListed, muted, onlineCount, regulars, signIns } from '../audience'
import { sendLine, sendSignal } from '../lines'
import { giftViews, giveGift } from '../money/gifts'
import { livePackets, sendLivePacket } from '../money/packets'
import { anchorOf, groupOf, lives, rooms, type Live } from '../rooms'
import { startCrowd } from './crowd'

/**
 * Nicknames act as keys here: if two people share one, the first is used, and the name must exist.
 */
const named = (nickname: string) => people.find(person => person.nickname === nickname)!
const names = (fits: (person: Person) => unknown) => people.filter(fits).map(({ nickname }) => nickname)
const regularNames = () => names(({ id }) => regulars.includes(id))

const lineKinds =
  'text gift pkTips like likeCount count share state stop liveStatus isStart goods live_reabag live_reabag_pk liveNotice sign startLm closeLm'
/**
 * The order matters: 'Moderate' sends the position plus one as its flag, so 'Mute' at index 2 goes
 * out as 3.
 */
const moderations = ['Kick', 'Black-list', 'Mute', 'Unmute']

/** What the audience does, and any line or signal from anybody, to try strangers and broken values. */
function audienceActions(live: Live): Action[] {
  const anchor = anchorOf(live)
  const senders = [anchor.nickname, ...regularNames()]
  const gifts = giftViews(cdn().origin)
  // The administrator is handed to `sendAs` as an account, while the other senders are first
  // looked up as people. A 'siliao' signal carries its content as the second argument of `custom`;
  // the others leave that empty and use the third. In 'Crowd', text that is not a number becomes
  // 0, which ends the crowd at its first tick.
  return [
    action(
      'Send line',
      ({ from, kind, value }) =>
        from === administrator
          ? sendAs(administrator, groupOf(live), custom(kind, value))
          : sendLine(live, named(from), kind, value),
      { from: [...senders, administrator], kind: lineKinds.split(' '), value: '主播好' },
    ),
    action(
      'Send signal',
      ({ from, to, kind, content }) =>
        sendAs(
          accountOf(named(from)),
          accountOf(named(to)),
          kind === 'siliao' ? custom(kind, content) : custom(kind, '', content),
          { noUnread: true, notLast: true },
        ),
      {
        from: senders,
        to: names(isCommonPerson),
        kind: ['outroom', 'inviteLm', 'siliao', 'closeLive'],
        content: JSON.stringify({ flag: 1, rid: live.roomId }),
      },
    ),
    action(
      'Give',
      ({ from, gift: name, count }) => {
        const [user, gift] = [named(from), gifts.find(gift => gift.name === name)!]
        // Checked before `giveGift`, which moves money and records the donation.
        if (!isCount(count)) refuse('How many?')
        // Comes before the line is sent: if the gift is refused, for example several of a kind
        // that goes singly, the room hears nothing of it.
        giveGift(live, user, gift, Number(count))
        const sender = { userId: user.id, nickname: user.nickname, avatar: picture(user.avatar, cdn().origin) }
        sendLine(live, user, 'gift', {
          giftImage: gift.image,
          giftName: `送出${name}`,
          ...sender,
          count: Number(count),
        })
      },
      { from: regularNames(), gift: gifts.map(({ name }) => name), count: '1' },
    ),
    action('Crowd', typed => startCrowd(live, Number(typed['lines a second']) || 0, Number(typed.seconds) || 0), {
      'lines a second': '20',
      seconds: '10',
    }),
  ]
}

/** What an anchor does, for the lives whose anchor the sandbox plays. */
function anchorActions(live: Live): Action[] {
  const anchor = anchorOf(live)
  const room = rooms.get(live.roomId)!
  const send = (kind: string, value: string | number | object) => sendLine(live, anchor, kind, value)
  return [
    action(
      'Red packet',
      ({ yuan: amount, count, kind }) => {
        const [cents, shares] = [toCents(amount), Math.floor(Number(count))]
        // Written as a negation so that a count that is not a number is refused too. Two cents for
        // three shares also fails, since 2 is less than 3.
        if (!(shares > 0 && cents >= shares)) refuse('Each share needs a cent')
        // The anchor first receives the amount the packet will cost, so her own balance need not
        // cover it.
        changeBalance(anchor, 'balance', cents, 'Sandbox')
        sendLivePacket(live, cents, shares, kind === 'live_reabag_pk')
        // The chosen kind serves both as the kind of the line and as its value, and above it
        // decided whether the packet is a PK one.
        send(kind, kind)
      },
      { yuan: '10', count: '3', kind: ['live_reabag', 'live_reabag_pk'] },
    ),
    action('Sign-in', () => send('sign', signIns.add({ historyId: live.id, signed: [] }).id)),
    action('Explain next goods', () => {
      // With nothing explained, `findIndex` gives -1 and the first entry is next. After the last
      // entry no index matches, so all are switched off and the following press starts over: 0, 1,
      // 2, none, 0 on a shelf of three.
      const next = room.shelf.findIndex(({ isExplained }) => isExplained) + 1
      for (const [at, entry] of room.shelf.entries()) entry.isExplained = at === next
      send('goods', 'goods')
    }),
    action(room.notice.isOn ? 'Hide notice' : 'Show notice', () => {
      // The state is flipped before the line is sent, so the line reports the new state, as 1 or
      // 0.
      room.notice = { isOn: !room.notice.isOn, picture: 'live/notice.png' }
      send('liveNotice', { isNotice: Number(room.notice.isOn), noticeImg: picture(room.notice.picture, cdn().origin) })
    }),
    action(
      'Moderate',
      ({ viewer, what }) => {
        const user = named(viewer)
        // Returns before the signal: a pardon only lifts the black-listing, and 'Pardon' has no
        // place in `moderations` to take a flag from.
        if (what === 'Pardon') return blackListed.remove(anchor.id, user.id)
        if (what === 'Black-list') blackListed.add(anchor.id, user.id)
        if (what === 'Mute') muted.add(anchor.id, user.id)
        if (what === 'Unmute') muted.remove(anchor.id, user.id)
        // Sent after the lists have changed. 'Kick' changes no list, so this signal is all it
        // does.
        sendSignal(anchor, user, 'outroom', { flag: moderations.indexOf(what) + 1, rid: room.id })
      },
      { viewer: names(isCommonPerson), what: [...moderations, 'Pardon'] },
    ),
  ]
}

export const livesCard: PanelCard = {
  title: 'Live rooms',
  // Lives added last come first. The anchor's actions depend on `simulatedViewers` being defined
  // at all, so a value of 0 still brings them.
  rows: () =>
    lives
      .filter(({ endedAt }) => !endedAt)
      .toReversed()
      .map(live => ({
        id: live.id,
        title: `${anchorOf(live).nickname} · ${rooms.get(live.roomId)!.intro}`,
        picture: anchorOf(live).avatar,
        text: `liveId ${live.roomId} · scope ${live.scope} ${live.password} · ${onlineCount(live)} online · ${live.likes} likes`,
        actions: [...audienceActions(live), ...(live.simulatedViewers === undefined ? [] : anchorActions(live))],
      })),
}

export const livePacketsCard: PanelCard = {
  title: 'Red packets in live rooms',
  // Only packets with status 0 are listed, so a row disappears once its packet reaches another
  // status.
  rows: () =>
    livePackets
      .filter(packet => statusOf(packet) === 0)
      .toReversed()
      .map(packet => ({
        id: packet.id,
        title: `${people.get(packet.senderId)!.nickname} · ${yuan(packet.total)}`,
        picture: 'pic/red-envelope.png',
        text: `${packet.claims.length} of ${packet.count} shares claimed, ${yuan(claimedCents(packet))}`,
        actions: [
          action('Let 24 hours pass', () => {
            // Ages this one packet instead of moving the clock, so the others keep their time. The
            // shift has to precede `refundExpired`, which would otherwise still see the old
            // `sentAt`.
            packet.sentAt -= day
            refundExpired(livePackets)
          }),
        ],
      })),
}
