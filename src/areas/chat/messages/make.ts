/*
 * Builds the messages that the user sends, each addressed to a `ChatTarget`. The app's own kinds
 * go through `custom`, which packs them into the `data`, `description` and `extension` that
 * `readCustom` takes apart again. A field renamed on one side has to be renamed on the other, and
 * messages stored earlier keep the old name. Nothing here sends.
 */
import { im, type Message } from '@/common/im'
import { videoCover } from '@/common/media/videoCover'
import type { MergeCard, ShareCard } from '@/common/share'
import type { LocalFile, Place } from '@/kit/device'
import type { ChatTarget } from './api'
import type { ClaimNotice, RedBagCard, RelayCard, VoteCard } from './content'
import { toQuoted } from './stored'

export const conversationTypeOf = ({ type }: ChatTarget) => (type === 'group' ? 'GROUP' : 'C2C')
/**
 * Type and account run together without a separator: the group `123` becomes `GROUP123`, the user
 * `ann` becomes `C2Cann`.
 */
export const conversationIdOf = (target: ChatTarget) => conversationTypeOf(target) + target.account

const addressed = (target: ChatTarget) =>
  ({ to: target.account, conversationType: conversationTypeOf(target), isLasting: true }) as const

/** Other apps expect this record on pictures and stickers, and fill it in when the picture has loaded. */
const unknownSize = JSON.stringify({ w: 0, h: 0 })

/**
 * `description` is turned into text because ids may come as numbers: 7 is sent as '7'. Without
 * `only`, the key `receiverList` is left out altogether instead of being set to undefined.
 */
function custom(target: ChatTarget, data: string, description: string | number, extension?: object, only?: string[]) {
  return im.create('custom', {
    ...addressed(target),
    ...(only && { receiverList: only }),
    payload: { data, description: String(description), extension: extension ? JSON.stringify(extension) : '' },
  })
}

/** Builds a message of each kind. Hand it to `im.sendMessage`: from then on it stands in every open page of its conversation. */
export const makeMessage = {
  text: (target: ChatTarget, text: string, atUserList: string[] = []) =>
    im.create('text', { ...addressed(target), payload: { text }, atUserList }),
  image: (target: ChatTarget, file: LocalFile) =>
    im.create('image', { ...addressed(target), payload: { file }, cloudCustomData: unknownSize }),
  voice: (target: ChatTarget, file: LocalFile, second: number) =>
    im.create('voice', { ...addressed(target), payload: { file, second } }),
  // Waits for the cover before it creates the message, because the thumb and the size come from
  // it. Without a cover the message is still made, with no thumb and a size of 0 by 0.
  async video(target: ChatTarget, file: LocalFile) {
    const cover = await videoCover(file.path)
    return im.create('video', {
      ...addressed(target),
      payload: { file, thumb: cover?.file },
      cloudCustomData: JSON.stringify({ w: cover?.width ?? 0, h: cover?.height ?? 0, t: cover?.file.path ?? '' }),
    })
  },
  file: (target: ChatTarget, file: LocalFile) => im.create('file', { ...addressed(target), payload: { file } }),
  location: (target: ChatTarget, { name = '', address = '', latitude, longitude }: Place) =>
    im.create('location', {
      ...addressed(target),
      payload: { description: name, latitude: Number(latitude), longitude: Number(longitude) },
      cloudCustomData: JSON.stringify({ address }),
    }),
  /** `id` names one of the user's own stickers; a sticker from a pack has none. */
  face: (target: ChatTarget, url: string, id = 0) =>
    im.create('face', { ...addressed(target), payload: { index: id, data: url }, cloudCustomData: unknownSize }),
  forward: (target: ChatTarget, message: Message) => im.create('forward', { ...addressed(target), payload: message }),

  quote: (target: ChatTarget, text: string, quoted: Message) => custom(target, 'quote', text, toQuoted(quoted)),
  share: (target: ChatTarget, card: ShareCard) => custom(target, 'share', card.source, card),
  merge: (target: ChatTarget, card: MergeCard) => custom(target, 'merge', card.mid, card),
  // The id goes into `extension` as well, because `readCustom` takes a vote's id from there and
  // not from `description`.
  vote: (target: ChatTarget, { id, title }: VoteCard) => custom(target, 'vote', id, { id, title }),
  long: (target: ChatTarget, relay: RelayCard) => custom(target, 'long', relay.id, relay),
  notice: (target: ChatTarget, text: string) => custom(target, 'notice', text),
  event: (target: ChatTarget, text: string) => custom(target, 'event', text),
  // The packet's id travels only in `description`, where `readCustom` finds `redId`. The three
  // lists start out empty, as nobody has claimed the packet yet.
  redBag: (target: ChatTarget, redId: string | number, explain: string) =>
    custom(target, 'redBag', redId, { explain, hasReceive: [], hasTimeout: [], hasFinish: [] } satisfies RedBagCard),
  /** Only the packet's sender gets it. */
  redTips: (target: ChatTarget, redId: string | number, claim: ClaimNotice) =>
    custom(target, 'redTips', redId, claim, [claim.send]),
}
