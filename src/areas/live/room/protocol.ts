import { asNumber, parseRecord, asText } from '@/common/data/parse'
import { isWebAddress } from '@/common/navigation/link'
import { imgUrl } from '@/common/pictures/address'
import type { Group, Message } from '@/common/im'
import { userIdOf } from '@/common/im/accounts'

/*
 * What the anchor and the viewers say to each other: lines to the room's group, signals to one user, and the group's
 * field "lianmai". Anybody can send anything, so content and sender are checked here, once. What fails is skipped.
 */

export interface GiftLine {
  giftImage: string
  giftName: string
  nickname: string
  avatar: string
  account: string
  count: number
}

/** The value of each kind of line. */
export interface Lines {
  text: string
  pkTips: string
  gift: GiftLine
  like: string
  share: string
  live_reabag: string
  live_reabag_pk: string
  likeCount: number
  count: { totalCount: number; onlineCount: number }
  state: string
  stop: string
  liveStatus: string
  goods: string
  liveNotice: { isNotice: boolean; noticeImg: string }
  /** The sign-in's id. */
  sign: string
  /** The address of the partner's stream. */
  startLm: string
  /** The partner's account. */
  closeLm: string
}
export type LineKind = keyof Lines

/** All of it follows from the account, never from what the sender wrote. */
export interface Sender {
  account: string
  /** Empty for the system. */
  userId: string
  nickname: string
  avatar: string
}
export type Line<K extends LineKind = LineKind> = {
  [P in K]: {
    kind: P
    value: Lines[P]
    /** The value as it was sent. */
    description: string
    sender: Sender
    isEnter: boolean
  }
}[K]

export type Media = 'inviteVideo' | 'inviteVoice'
/** The media of the anchor and of the partner. */
export interface LinkMedia {
  myVideo: Media
  youVideo: Media
}

export interface Signals {
  siliao: { text: string }
  outroom: { flag: number; rid: string }
  /** `playUrl` is empty unless it is http(s). The link-mic checks whose turn it is to answer. */
  inviteLm: { flag: string; type: string; playUrl: string; pushUrl: string; lmid: string }
  closeLive: {}
}
export type Signal<K extends keyof Signals = keyof Signals> = { [P in K]: { kind: P; sender: Sender } & Signals[P] }[K]

export type RoomRole = 'anchor' | 'viewer'

/** What decides who is obeyed. The accounts don't tell the role: an anchor may watch her own room on a second phone. */
export interface Parties {
  role: RoomRole
  anchor: string
  own: string
}

export const enterText = '进入直播间'
export const leaveText = '离开直播间'

/** What this app can send. More, from another one, would fill the chat or the screen. */
export const maxTextLength = 140
export const maxGiftCount = 999_999
const asShortText = (value: unknown) => [...asText(value)].slice(0, maxTextLength).join('')

const administrator = 'administrator'
const asAddress = (value: unknown) => (isWebAddress(asText(value)) ? asText(value) : '')
const asPicture = (value: unknown) => (asText(value) ? asAddress(imgUrl(asText(value))) : '')

function readGift(json: string, { nickname, avatar, account }: Sender): GiftLine | undefined {
  const gift = parseRecord(json)
  if (!gift || !asText(gift.giftName)) return undefined
  return {
    giftImage: asPicture(gift.giftImage),
    giftName: asShortText(gift.giftName),
    nickname,
    avatar: asPicture(avatar),
    account,
    count: Math.min(maxGiftCount, Math.max(0, asNumber(gift.count))),
  }
}
function readCounts(json: string) {
  const counts = parseRecord(json)
  return counts && { totalCount: asNumber(counts.totalCount), onlineCount: asNumber(counts.onlineCount) }
}
function readNotice(json: string) {
  const notice = parseRecord(json)
  return notice && { isNotice: !!Number(notice.isNotice), noticeImg: asAddress(notice.noticeImg) }
}

type Authority = 'anybody' | 'anchor' | 'anchorOrSystem'
type Reader<K extends LineKind> = (description: string, sender: Sender) => Lines[K] | undefined
const lineRules: { [K in LineKind]: [from: Authority, read: Reader<K>] } = {
  text: ['anybody', asShortText],
  pkTips: ['anybody', asShortText],
  gift: ['anybody', readGift],
  like: ['anybody', asText],
  share: ['anybody', asText],
  live_reabag: ['anybody', asText],
  live_reabag_pk: ['anybody', asText],
  likeCount: ['anchorOrSystem', text => (/^\d+$/.test(text) ? Number(text) : undefined)],
  count: ['anchorOrSystem', readCounts],
  state: ['anchorOrSystem', asText],
  stop: ['anchorOrSystem', asText],
  liveStatus: ['anchorOrSystem', asText],
  goods: ['anchorOrSystem', asText],
  sign: ['anchorOrSystem', text => text || undefined],
  startLm: ['anchorOrSystem', text => asAddress(text) || undefined],
  closeLm: ['anchorOrSystem', asText],
  liveNotice: ['anchor', readNotice],
}

const isObeyed = (authority: Authority, from: string, { anchor }: Parties) =>
  authority === 'anybody' || from === anchor || (authority === 'anchorOrSystem' && from === administrator)

const senderOf = ({ from, nick, avatar }: Message): Sender => ({
  account: from,
  userId: userIdOf(from),
  nickname: nick,
  avatar,
})

/** Undefined for a message that is no line, can't be read, or comes from somebody who may not send it. */
export function readLine(message: Message, parties: Parties): Line | undefined {
  if (message.type !== 'TIMCustomElem' || !Object.hasOwn(lineRules, message.payload.data)) return undefined
  const kind = message.payload.data as LineKind
  const [authority, read] = lineRules[kind]
  if (!isObeyed(authority, message.from, parties)) return undefined
  const description = asText(message.payload.description)
  const sender = senderOf(message)
  const value = read(description, sender)
  if (value === undefined) return undefined
  const isEnter = parseRecord(message.payload.extension)?.isEnter === 'isEnter'
  return { kind, value, description, sender, isEnter } as Line
}

/** As `readLine`, for a one-to-one message. */
export function readSignal(message: Message, parties: Parties): Signal | undefined {
  if (message.type !== 'TIMCustomElem') return undefined
  const { data: kind, description, extension } = message.payload
  const sender = senderOf(message)
  const isOwn = message.from === parties.own
  if (kind === 'closeLive') return isOwn && message.to === parties.own ? { kind, sender } : undefined
  // What the user's other phone sends to somebody else arrives here too.
  if (isOwn) return undefined
  if (kind === 'siliao') return parties.role === 'anchor' ? { kind, sender, text: asText(description) } : undefined

  const fields = parseRecord(extension)
  if (!fields) return undefined
  if (kind === 'outroom' && isObeyed('anchorOrSystem', message.from, parties))
    return { kind, sender, flag: Number(fields.flag), rid: asText(fields.rid) }
  // Anybody may invite the anchor, but only the anchor a viewer.
  const mayInvite = isObeyed(parties.role === 'viewer' ? 'anchor' : 'anybody', message.from, parties)
  if (kind !== 'inviteLm' || !mayInvite) return undefined
  return {
    kind,
    sender,
    flag: asText(fields.flag),
    type: asText(fields.type),
    playUrl: asAddress(fields.playUrl),
    pushUrl: asText(fields.pushUrl),
    lmid: asText(fields.lmid),
  }
}

/** The field "lianmai" among a group's custom fields. */
export function readLinkMedia(fields: Group['groupCustomField'] | undefined): LinkMedia | undefined {
  const record = parseRecord(fields?.find(({ key }) => key === 'lianmai')?.value)
  const asMedia = (value: unknown): Media => (value === 'inviteVoice' ? value : 'inviteVideo')
  return record && { myVideo: asMedia(record.myVideo), youVideo: asMedia(record.youVideo) }
}
